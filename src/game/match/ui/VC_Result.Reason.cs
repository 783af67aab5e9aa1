using Zt4Proto;

namespace ZT4.Client;

// A match can end before it is decided: then the score alone explains nothing.
partial class VC_Result
{
	public static bool IsDecided => MatchRule.IsDecided((int)(Game.IsInviteFight ? Game.inviteFightRound : Data.GetCurrentStadiumInfo()?.RoundCount ?? 0),
		Game.GetMyRoundResult(), Game.GetOppRoundResult());

	void ShowReason()
	{
		if (IsDecided)
			return;

		this.Write("Text01", "");
		this.Write("Text02", Words(Game.WinGame ? "TXT_00038" : "TXT_Game_AwayTooLong"));
		this.SetShown("WinMessage", true);
	}
}
