namespace ZT4.Client;

/// <summary>The store page that sells chests.</summary>
public sealed class ChestPanel : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (!ChestManager.Instance.Inited)
			ChestManager.Instance.RequestChestRecord();
	}
}
