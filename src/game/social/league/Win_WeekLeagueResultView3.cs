using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>The ladder of all leagues, on which the player moves to his new one. Closes by itself; may take what comes after it.</summary>
public sealed class Win_WeekLeagueResultView3 : UIWindowBase
{
	Action? next;

	public override bool EscKeyBack => false;

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView3, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		next = paras.Get<Action>(0);
		LeagueLadder ladder = new(Node, static (row, _, _) => row.Find("Gem")!.Active = row.Find("CollectButton")!.Active = false);
		WindowStartCourtine(Tell(ladder));
	}

	IEnumerator Tell(LeagueLadder ladder)
	{
		yield return ladder.Show(DataCenter.Instance.Login.lastLeagueLv, DataCenter.Instance.Login.currentLeagueLv);
		Archive.SetNeedShowLeagueImage(0);
		yield return Wait.Seconds(2);
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		next?.Invoke();
	}
}
