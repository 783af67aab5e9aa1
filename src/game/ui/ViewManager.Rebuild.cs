namespace ZT4.Client;

partial class ViewManager
{
	/// <summary>
	/// Views that can be rebuilt at any time. All other views belong to a match or to the start of the game, and rebuilding them would
	/// interrupt it.
	/// </summary>
	static readonly HashSet<string> rebuildableViews =
	[
		MainView, ViewID.PlayerShowView, ViewID.NewStoreView, ViewID.SkillView, ViewID.RankingView1, ViewID.StadiumsView, ViewID.GameSelectView,
		ViewID.Daily_TaskView,
	];

	object?[] viewParas = [];

	/// <summary>
	/// Rebuilds all open screens after their templates have changed, using the same parameters. Views that can't be rebuilt now will use
	/// the new templates when they open again.
	/// </summary>
	public void Rebuild(bool windowsOnly)
	{
		ObjectPool.Instance.ClearFolder("UIPrefab/");
		var open = windows.ConvertAll(static w => (w.WindowId, w.OpenedWith));
		// Don't close the windows normally, because their callbacks might open others.
		foreach (var window in windows.ToArray())
		{
			window.Node.Destroy();
			window.EndTimersAndRoutines();
			foreach (var part in TakeParts(window.WindowId))
				Guard((Engine.Component)part, part.OnClose);
		}
		windows.Clear();
		changes++;

		// Don't pass the hub's parameters again, because they contain commands, such as starting a match.
		if (!windowsOnly && rebuildableViews.Contains(CurrentViewID))
			SwitchView(CurrentViewID, CurrentViewID == MainView ? [] : viewParas);
		foreach (var (id, paras) in open)
			OpenWindow(id, paras);
		RefreshBlock();
	}
}
