using Zt4Proto;

namespace ZT4.Client;

// A match can end before it is decided: then the score alone explains nothing.
partial class VC_Result
{
	void ShowReason()
	{
		var rounds = Game.IsInviteFight ? Game.inviteFightRound : Data.GetCurrentStadiumInfo()?.RoundCount ?? 0;
		if (MatchRule.IsDecided((int)rounds, Game.GetMyRoundResult(), Game.GetOppRoundResult()))
			return;

		this.Write("Text01", "");
		this.Write("Text02", Words(Game.WinGame ? "TXT_00038" : "TXT_Game_AwayTooLong"));
		this.SetShown("WinMessage", true);
	}
}
