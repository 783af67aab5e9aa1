namespace ZT4.Client;

partial class ViewManager
{
	/// <summary>The views that can be rebuilt at any time without interrupting a match or the start of the game.</summary>
	static readonly HashSet<string> rebuildableViews =
	[
		MainView, ViewID.PlayerShowView, ViewID.NewStoreView, ViewID.SkillView, ViewID.RankingView1, ViewID.StadiumsView, ViewID.GameSelectView,
		ViewID.Daily_TaskView,
	];

	object?[] viewParas = [];

	/// <summary>
	/// Reopens the current view and all windows, because their templates or tables have changed. Only reopens views that are in <see
	/// cref="rebuildableViews"/>.
	/// </summary>
	public void Rebuild(bool windowsOnly)
	{
		ObjectPool.Instance.ClearFolder("UIPrefab/");
		var openWindows = windows.ConvertAll(static w => (w.WindowId, w.OpenedWith));
		// Destroy the windows instead of closing them, because their callbacks might open other windows.
		foreach (var window in windows.ToArray())
		{
			window.Node.Destroy();
			window.EndTimersAndRoutines();
			foreach (var part in RemoveParts(window.WindowId))
				Guard((Engine.Component)part, part.OnClose);
		}
		windows.Clear();
		changeCount++;

		// Don't reuse the parameters with which the hub was opened, because they might start a match again.
		if (!windowsOnly && rebuildableViews.Contains(CurrentViewID))
			SwitchView(CurrentViewID, CurrentViewID == MainView ? [] : viewParas);
		foreach (var (id, paras) in openWindows)
			OpenWindow(id, paras);
		RefreshBlock();
	}
}
