namespace ZT4.Client;

/// <summary>Shows and hides the task board of the career.</summary>
public sealed class PVEWidgetManager : Singleton<PVEWidgetManager>
{
	public void Show() => ViewManager.Instance.ShowWidget(WidgetID.GW_PveBoard);

	public void Hide() => ViewManager.Instance.CloseWidget(WidgetID.GW_PveBoard);
}
