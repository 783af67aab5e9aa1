namespace Server;

/// <param name="Extra">Tells the client to display this kind of mail in a special way; empty for normal mails</param>
/// <param name="Title">Text id of the title</param>
sealed record MailKind(string Extra, string Title, string Body)
{
	public static readonly MailKind Welcome = new("new_accounts", "TXT_Mail_Welcome_Title", Zt4Proto.Texts.WelcomeMail);
	public static readonly MailKind LeagueReward = new("league_reward", "TXT_Mail_League_Title", "TXT_Mail_League_Body");
	public static readonly MailKind MatchReward = new("match_reward", "TXT_Mail_Match_Title", "TXT_Mail_Match_Body");
	public static readonly MailKind MatchMissed = new("", "TXT_Mail_MatchMissed_Title", "TXT_Game_AwayTooLong");
	public static readonly MailKind ClubMatch = new("club_match_award", "TXT_Mail_ClubMatch_Title", "TXT_Mail_ClubMatch_Body");
	public static readonly MailKind ClubDissolved = new("dissolve_club", "TXT_Mail_ClubDissolved_Title", "TXT_Mail_ClubDissolved_Body");
	public static readonly MailKind ClubRemoved = new("", "TXT_Mail_ClubDissolved_Title", Zt4Proto.Texts.RemovedFromClub);
	public static readonly MailKind Leftovers = new("", "TXT_Mail_Leftovers_Title", "TXT_Mail_Leftovers_Body");
	public static readonly MailKind Bet = new("", "TXT_Mail_Bet_Title", Zt4Proto.Texts.BetMail);
}
