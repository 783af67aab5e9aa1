using Zt4Proto;

namespace ZT4.Client;

/// <summary>Over the empty pitch: after a while nobody has to wait any more for an opponent whose game does not get ready.</summary>
public sealed class VC_LateOpponent : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("Late", false);
		// The server ends the match, unless it has just begun, and that leads to the hub.
		this.SetButton("LeaveButton", null, static () => Game.Instance.SendExternalMsg(new CancelChallengeMsg()));
	}

	/// <summary>The player's own game is ready.</summary>
	public void Await()
	{
		if (DataCenter.Instance.OppPlayerMsg?.BasicData is { IsRobot: false } opponent)
			RegisterTimer(MatchRule.ReadyTimeout, () =>
			{
				this.Write("LateText", TextManager.Instance.Fill("TXT_Match_NotReady", opponent.Nickname));
				this.SetShown("Late", true);
			});
	}
}
