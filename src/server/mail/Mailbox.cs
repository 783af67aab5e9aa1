using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Sends mails to the players, most of them with rewards.</summary>
sealed class Mailbox(World world)
{
	readonly int days = world.Settings.Int("mail", "days");
	readonly int maxMails = world.Settings.Int("mail", "max");

	public void Post(Player player, MailKind kind, IReadOnlyCollection<Grant> rewards, params ReadOnlySpan<string> arguments)
	{
		var mail = new Email
		{
			Id = ++player.LastMailId,
			Title = kind.Title,
			Content = string.Join('|', [kind.Body, .. arguments]),
			IsId = 1,
			RecTime = world.Now,
			DelTime = world.Now + days * 86400L,
			Extra = kind.Extra,
			ReceiverId = player.Id,
			Attachment = rewards.Count > 0 ? new() { Attach = { rewards.Select(r => r.AsAttachment()) } } : null,
		};
		player.Mails.Add(mail);
		var oldest = player.Mails.Count > maxMails
			? player.Mails.FirstOrDefault(m => m.Readed && (m.Geted || m.Attachment == null)) ?? player.Mails[0]
			: null;
		if (oldest != null)
			Delete(player, [oldest.Id]);
		if (!world.Online.TryGetValue(player.Id, out var session) || !session.HasLoadedProfile)
			return;

		if (oldest != null)
			session.Send(new DeleteEmailMsg { Succeeded = true, Id = { oldest.Id } });
		session.Send(new NewEmailMsg { Email = mail });
	}

	/// <summary>Sends the player a mail with the rewards that they earned on an earlier day but didn't claim.</summary>
	public void PostUnclaimedRewards(Player player, IReadOnlyCollection<Grant> rewards)
	{
		if (rewards.Count > 0)
			Post(player, MailKind.Leftovers,
				[.. rewards.GroupBy(static r => r.Item, static (item, all) => new Grant(item, all.Sum(static r => r.Count)))]);
	}

	public AllEmailDataMsg DeleteExpiredAndList(Player player)
	{
		Delete(player, player.Mails.Where(m => m.DelTime <= world.Now).Select(m => m.Id));
		return new() { Emails = { player.Mails } };
	}

	/// <summary>Deletes mails, and gives the player any rewards in them that they haven't claimed.</summary>
	public void Delete(Player player, IEnumerable<uint> ids)
	{
		var mails = Find(player, ids);
		foreach (var mail in mails)
			player.Mails.Remove(mail);

		// List each item once. The count -1 means unlimited use.
		var rewards = mails.Where(static m => !m.Geted).SelectMany(static m => m.Attachment?.Attach ?? [])
			.GroupBy(static a => a.GlobalId, static a => a.Count)
			.Select(static item => new Grant(item.Key, item.Contains(-1) ? -1 : item.Sum()));
		world.Gifts.Show(player, world.Gifts.Give(player, rewards, "mail"));
	}

	public static Email[] Find(Player player, IEnumerable<uint> ids)
	{
		HashSet<uint> wanted = [.. ids];
		return [.. player.Mails.Where(m => wanted.Contains(m.Id))];
	}

	/// <summary>
	/// Gives the player the rewards attached to a mail, and returns them. Returns an empty result if the player has already taken them.
	/// </summary>
	/// <param name="gifts">Also receives the rewards</param>
	public EmailAttachContent Take(Player player, Email mail, List<Gift> gifts)
	{
		var taken = new EmailAttachContent();
		if (mail.Geted || mail.Attachment == null)
			return taken;

		mail.Geted = mail.Readed = true;
		foreach (var gift in world.Gifts.Give(player, mail.Attachment.Attach.Select(a => new Grant(a.GlobalId, a.Count)), "mail"))
		{
			Add(taken, gift);
			gifts.Add(gift);
		}
		return taken;
	}

	void Add(EmailAttachContent taken, Gift gift)
	{
		if (gift.IsChest)
		{
			(gift.Content.Version, gift.Content.ChestLvId) = ((uint)taken.ChestContent.Count + 1, (int)gift.Item);
			taken.ChestContent.Add(gift.Content);
			taken.Chest ??= new() { ChestId = gift.Item };
			taken.Chest.ChestCount++;
			return;
		}

		taken.Add(gift.Content);
		switch (world.Catalogues.Items[gift.Item].Kind)
		{
			case IndexType.Energy:
				taken.Energy += gift.Count;
				break;
			case IndexType.LotteryChip:
				taken.LotteryChip += gift.Count;
				break;
		}
	}
}
