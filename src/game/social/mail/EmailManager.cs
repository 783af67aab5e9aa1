using System.Globalization;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the messages in the player's mailbox. Changes only take effect when the server has confirmed them.</summary>
public sealed class EmailManager : Singleton<EmailManager>, IGameMessageReceiver
{
	/// <summary>Subtracted from the timestamp of a read message, in seconds, so that the mailbox lists it below unread ones.</summary>
	const long ReadPenalty = 100 * 24 * 60 * 60;

	const float CleanupInterval = 60;

	/// <summary>The server's names for types of mailbox messages with rewards, without underscores.</summary>
	const string LeagueReward = "leaguereward", MatchReward = "matchreward", ClubReward = "clubmatchaward";

	/// <summary>
	/// Returns the type of a mailbox message without underscores, because some servers write "league_reward" and others "leaguereward".
	/// </summary>
	static string TypeOf(Email mail) => mail.Extra.Replace("_", "");

	const string WelcomeText = Texts.WelcomeMail, BetText = Texts.BetMail;

	readonly SortedList<long, Email> sortedEmails = new(Comparer<long>.Create(static (a, b) => b.CompareTo(a)));
	readonly List<Email> emails = [];

	public override void Init() => Timer.Register(CleanupInterval, DeleteExpired, isLooped: true);

	// Requests to the server

	public void ReadEmail(uint id) => Game.Instance.SendExternalMsg(new ReadEmailMsg { Id = id });

	public void DeleteEmail(params IEnumerable<uint> ids) => Game.Instance.SendExternalMsg(new DeleteEmailMsg { Id = { ids } });

	public void DelteteAllEmails() => DeleteEmail(emails.Select(static m => m.Id));

	/// <summary>Collects the rewards from mailbox messages. Blocks all input until the server responds.</summary>
	public void GetAttachment(params IEnumerable<uint> ids)
	{
		Game.Instance.SendExternalMsg(new GetAttachmentMsg { Id = { ids } });
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	public void GetAllAttachment()
	{
		if (emails.Count > 0)
			GetAttachment(emails.Where(static m => m.Attachment == null || !m.Geted).Select(static m => m.Id));
	}

	// Information about mails

	public IReadOnlyList<Email> GetAllEmails() => emails;

	public Email? GetEmail(uint id) => emails.Find(m => m.Id == id);

	/// <summary>How many messages in the mailbox are unread or still contain rewards.</summary>
	public int PendingCount => emails.Count(static m => !m.Readed || HasUnclaimedRewards(m));

	/// <summary>The latest mailbox message with an unclaimed league reward, or null.</summary>
	public Email? LeagueRewardMail => FindUnclaimed(LeagueReward);

	/// <summary>The latest mailbox message with an unclaimed club match reward, or null.</summary>
	public Email? ClubRewardMail => FindUnclaimed(ClubReward);

	Email? FindUnclaimed(string kind) => emails.Where(m => TypeOf(m) == kind && HasUnclaimedRewards(m)).MaxBy(static m => m.RecTime);

	public static bool HasUnclaimedRewards(Email mail) => mail is { Attachment: not null, Geted: false };

	public string GetEmailTitle(Email mail) =>
		mail.IsId != 0 || TypeOf(mail) == LeagueReward ? TextManager.Instance[mail.Title] : mail.Title;

	public string GetEmailContent(Email mail)
	{
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "";
		var login = DataCenter.Instance.Login;
		// If IsId is set, the content of the message is a text ID, followed by values for the text's placeholders, separated by "|".
		// Messages about bets and league results may have no values. In that case, use the player's latest bet or league result.
		string[] parts = mail.IsId == 0 ? [mail.Content] : mail.Content.Split('|');
		return (parts, TypeOf(mail)) switch
		{
			([BetText, var match], _) => Fill(match),
			([BetText], _) => Fill(login.GetGamblingTitle()),
			([_, var place, var league], LeagueReward) when int.TryParse(league, CultureInfo.InvariantCulture, out var level) =>
				Fill(place, login.GetLeagueName(level)),
			(_, LeagueReward) => Fill(login.lastRank, login.GetLastLeagueName()),
			(_, MatchReward) => Fill(me),
			_ when mail.IsId == 0 => mail.Content,
			([WelcomeText], _) => Fill(me),
			_ => TextManager.Instance[parts[0]],
		};

		string Fill(params ReadOnlySpan<object?> values) => TextManager.Instance.Fill(parts[0], values);
	}

	// Messages from the server

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case AllEmailDataMsg all:
				sortedEmails.Clear();
				foreach (var mail in all.Emails)
					Insert(mail);
				Sort();
				break;
			case NewEmailMsg { Email: { } mail }:
				emails.Add(mail);
				Insert(mail);
				Notify(new(OPCODE_GAME.MsgNewEmail));
				break;
			case ReadEmailMsg { Succeeded: true } read when GetEmail(read.Id) is { } mail:
				Remove(mail);
				mail.Readed = true;
				Insert(mail);
				Sort();
				Notify(new(OPCODE_GAME.MsgRefreshEmailInfos));
				break;
			case DeleteEmailMsg deleted:
				foreach (var mail in FindMails(deleted.Succeeded, deleted.Id))
				{
					emails.Remove(mail);
					Remove(mail);
				}
				Notify(new(OPCODE_GAME.MsgEmailDeleted));
				break;
			case GetAttachmentMsg taken:
				ViewManager.Instance.CloseCircleLoadingWindow();
				var mails = FindMails(taken.Succeeded, taken.Id);
				foreach (var mail in mails)
					mail.Geted = mail.Readed = true;
				var ids = mails.Select(static m => m.Id).ToList();
				Notify(new ClientInnerMsg(OPCODE_GAME.MsgEmailAttachment).Put("EmailId", ids).Put("Attachments", taken));
				break;
		}
	}

	static void Notify(ClientInnerMsg notice) => MessageDispatcher.Instance.DispatchMessage(notice);

	List<Email> FindMails(bool succeeded, IEnumerable<uint> ids) => succeeded ? [.. ids.Select(GetEmail).OfType<Email>()] : [];

	// Create a unique key for each mailbox message, because two can arrive in the same second.
	void Insert(Email mail)
	{
		var key = mail.RecTime - (mail.Readed ? ReadPenalty : 0);
		while (sortedEmails.ContainsKey(key))
			key++;
		sortedEmails.Add(key, mail);
	}

	// Compare references, because two different mailbox messages can have equal content.
	void Remove(Email mail)
	{
		for (var i = 0; i < sortedEmails.Count; i++)
			if (ReferenceEquals(sortedEmails.Values[i], mail))
			{
				sortedEmails.RemoveAt(i);
				return;
			}
	}

	public void Sort()
	{
		emails.Clear();
		emails.AddRange(sortedEmails.Values);
	}

	// Repeat the request to delete an expired mailbox message until the server has confirmed it.
	void DeleteExpired()
	{
		var now = TimeHelper.utcNow;
		foreach (var mail in emails)
			if (mail.DelTime - now < 1)
				DeleteEmail(mail.Id);
	}
}
