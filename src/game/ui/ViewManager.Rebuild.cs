namespace ZT4.Client;

partial class ViewManager
{
	/// <summary>Views that only wait for the player. All others lead through a start or a match, which building them anew would upset.</summary>
	static readonly HashSet<string> rebuildableViews =
	[
		MainView, ViewID.PlayerShowView, ViewID.NewStoreView, ViewID.SkillView, ViewID.RankingView1, ViewID.StadiumsView, ViewID.GameSelectView,
		ViewID.Daily_TaskView,
	];

	object?[] viewParas = [];

	/// <summary>
	/// Builds what is open from its templates again, with the values that it was opened with. Views that do not rest look new the next
	/// time they come.
	/// </summary>
	public void Rebuild(bool windowsOnly)
	{
		ObjectPool.Instance.ClearFolder("UIPrefab/");
		var open = windows.ConvertAll(static w => (w.WindowId, w.OpenedWith));
		// What a window would bring up when the player closes it must wait for him.
		foreach (var window in windows.ToArray())
		{
			window.Node.Destroy();
			window.EndTimersAndRoutines();
			foreach (var part in TakeParts(window.WindowId))
				Guard((Engine.Component)part, part.OnClose);
		}
		windows.Clear();
		changes++;

		// The hub takes its values for orders, such as to start a match.
		if (!windowsOnly && rebuildableViews.Contains(CurrentViewID))
			SwitchView(CurrentViewID, CurrentViewID == MainView ? [] : viewParas);
		foreach (var (id, paras) in open)
			OpenWindow(id, paras);
		RefreshBlock();
	}
}
