using System.Globalization;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The player's mailbox as the server last told it: unread mails first, newer ones above older ones. Requests change nothing
/// here; the server's answers do, and the open screens are told of each.
/// </summary>
public sealed class EmailManager : Singleton<EmailManager>, IGameMessageReceiver
{
	/// <summary>So much older a mail counts once it was read.</summary>
	const long ReadPenalty = 100 * 24 * 60 * 60;

	const float CleanupInterval = 60;

	/// <summary>The mail that holds no text id in its content, though it is one, is known by its kind.</summary>
	const string LeagueReward = "leaguereward", MatchReward = "matchreward", ClubReward = "clubmatchaward";

	/// <summary>Some servers write the kinds without underscores.</summary>
	static string Kind(Email mail) => mail.Extra.Replace("_", "");

	const string WelcomeText = Texts.WelcomeMail, BetText = Texts.BetMail;

	readonly SortedList<long, Email> sortedEmails = new(Comparer<long>.Create(static (a, b) => b.CompareTo(a)));
	readonly List<Email> emails = [];

	public override void Init() => Timer.Register(CleanupInterval, DeleteExpired, isLooped: true);

	// What the player asks for

	public void ReadEmail(uint id) => Game.Instance.SendExternalMsg(new ReadEmailMsg { Id = id });

	public void DeleteEmail(params IEnumerable<uint> ids) => Game.Instance.SendExternalMsg(new DeleteEmailMsg { Id = { ids } });

	public void DelteteAllEmails() => DeleteEmail(emails.Select(static m => m.Id));

	/// <summary>The page from which he asks tells what came, so it stays until the answer.</summary>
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

	// What there is

	public IReadOnlyList<Email> GetAllEmails() => emails;

	public Email? GetEmail(uint id) => emails.Find(m => m.Id == id);

	/// <summary>Letters that he has not read, or whose gifts still lie there.</summary>
	public int PendingCount => emails.Count(static m => !m.Readed || HasUnclaimedRewards(m));

	/// <summary>The newest letter with a league's reward that nobody has taken.</summary>
	public Email? LeagueLetter => Unclaimed(LeagueReward);

	/// <summary>The same for a club match.</summary>
	public Email? ClubLetter => Unclaimed(ClubReward);

	Email? Unclaimed(string kind) => emails.Where(m => Kind(m) == kind && HasUnclaimedRewards(m)).MaxBy(static m => m.RecTime);

	/// <summary>Its rewards wait.</summary>
	public static bool HasUnclaimedRewards(Email mail) => mail is { Attachment: not null, Geted: false };

	public string GetEmailTitle(Email mail) => mail.IsId != 0 || Kind(mail) == LeagueReward ? TextManager.Instance[mail.Title] : mail.Title;

	public string GetEmailContent(Email mail)
	{
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "";
		var login = DataCenter.Instance.Login;
		// What a mail speaks of may stand behind its text's id; else it is what has happened last.
		string[] parts = mail.IsId == 0 ? [mail.Content] : mail.Content.Split('|');
		return (parts, Kind(mail)) switch
		{
			([BetText, var match], _) => Fill(match),
			([BetText], _) => Fill(login.GetGamblingTitle()),
			([_, var place, var league], LeagueReward) when int.TryParse(league, CultureInfo.InvariantCulture, out var level) => Fill(place, login.GetLeagueName(level)),
			(_, LeagueReward) => Fill(login.lastRank, login.GetLastLeagueName()),
			(_, MatchReward) => Fill(me),
			_ when mail.IsId == 0 => mail.Content,
			([WelcomeText], _) => Fill(me),
			_ => TextManager.Instance[parts[0]],
		};

		string Fill(params ReadOnlySpan<object?> values) => TextManager.Instance.Fill(parts[0], values);
	}

	// What the server says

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
				// It stands at the end until the list is sorted again.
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
				Notify(new ClientInnerMsg(OPCODE_GAME.MsgEmailAttachment).Put("EmailId", mails.Select(static m => m.Id).ToList()).Put("Attachments", taken));
				break;
		}
	}

	static void Notify(ClientInnerMsg notice) => MessageDispatcher.Instance.DispatchMessage(notice);

	List<Email> FindMails(bool succeeded, IEnumerable<uint> ids) => succeeded ? [.. ids.Select(GetEmail).OfType<Email>()] : [];

	// Mails of the same second get keys side by side, the later one above.
	void Insert(Email mail)
	{
		var key = mail.RecTime - (mail.Readed ? ReadPenalty : 0);
		while (sortedEmails.ContainsKey(key))
			key++;
		sortedEmails.Add(key, mail);
	}

	// By the object itself: two records with the same values would count as equal.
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

	// They stay until the server has answered, and are asked for again until then.
	void DeleteExpired()
	{
		var now = TimeHelper.utcNow;
		foreach (var mail in emails)
			if (mail.DelTime - now < 1)
				DeleteEmail(mail.Id);
	}
}
