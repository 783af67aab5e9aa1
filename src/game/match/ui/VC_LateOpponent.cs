using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player leave the match if the opponent's client doesn't get ready in time.</summary>
public sealed class VC_LateOpponent : ViewComponetBase
{
	public override Button? CancelButton => Node.Get<Button>("LeaveButton");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("Late", false);
		// This message asks the server to end the match. If the match has just started, the server ignores the message.
		this.SetButton("LeaveButton", null, static () => Game.Instance.SendExternalMsg(new CancelChallengeMsg()));
	}

	/// <summary>
	/// Starts to wait for the opponent when the local player's client is ready. If the opponent takes too long, the player can leave the
	/// match.
	/// </summary>
	public void WarnIfLate()
	{
		if (DataCenter.Instance.OppPlayerMsg?.BasicData is { IsRobot: false } opponent)
			RegisterTimer(MatchRule.ReadyTimeout, () =>
			{
				this.ReplaceText("LateText", TextManager.Instance.Fill("TXT_Match_NotReady", opponent.Nickname));
				this.SetShown("Late", true);
			});
	}
}
