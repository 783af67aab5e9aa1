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
		var (name, isThere) = Data.OppPlayerMsg?.BasicData is { } other ? (other.Nickname, other.IsOnline) : ("", true);
		this.Write("Text02", Game.WinGame ? TextManager.Instance.Fill(isThere ? "TXT_Chat_GaveUp" : "TXT_00519", name) : Words("TXT_Game_AwayTooLong"));
		this.SetShown("WinMessage", true);
	}
}
