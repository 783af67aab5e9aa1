using Zt4Proto;

namespace ZT4.Client;

// Explains why a match ended before it was decided. In this case, the score doesn't show who has won.
partial class VC_Result
{
	public static bool IsDecided
	{
		get
		{
			var rounds = Game.IsInviteFight ? Game.inviteFightRound : Data.GetCurrentStadiumInfo()?.RoundCount ?? 0;
			return MatchRule.IsDecided((int)rounds, Game.GetMyRoundResult(), Game.GetOppRoundResult());
		}
	}

	/// <summary>The reason why the match ended early, or null if it was decided by goals.</summary>
	public static string? Reason
	{
		get
		{
			if (IsDecided)
				return null;

			var (name, isOnline) = Data.OppPlayerMsg?.BasicData is { } opponent ? (opponent.Nickname, opponent.IsOnline) : ("", true);
			return Game.WinGame
				? TextManager.Instance.Fill(isOnline ? "TXT_Chat_GaveUp" : Texts.PlayerLostConnection, name)
				: GetText("TXT_Game_AwayTooLong");
		}
	}

	void ShowReason()
	{
		if (Reason is not { } reason)
			return;

		this.ReplaceText("Text01", "");
		this.ReplaceText("Text02", reason);
		this.SetShown("WinMessage", true);
	}
}
