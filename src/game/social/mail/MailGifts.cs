using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace ZT4.Client;

/// <summary>Shows the rewards that the player has collected from mailbox messages.</summary>
static class MailGifts
{
	/// <summary>How many rewards fit into the window.</summary>
	const int MaxShown = 6;

	/// <summary>
	/// The types of rewards that are read from the server's response instead of the mailbox message. The server may have exchanged such a
	/// reward, for example for coins if the player can't use a card.
	/// </summary>
	static readonly IndexType[] kindsInAnswer =
	[
		IndexType.Coin, IndexType.Diamond, IndexType.Equipment, IndexType.RandomEquipCard, IndexType.Skill, IndexType.SkillPack,
		IndexType.CostumePart, IndexType.Costume, IndexType.Jersey, IndexType.JerseyNumber, IndexType.RandomNumber,
		IndexType.LotteryChip, IndexType.Energy, IndexType.ChestDrop,
	];

	public static void Show(GetAttachmentMsg taken)
	{
		ChestContent[] chests = [.. taken.Attachments.SelectMany(static a => a.ChestContent.OrderBy(static c => c.Version))
			.Select(ECSIndexHelper.Instance.WithLevelId)];
		var gifts = Merge(taken);
		foreach (var (currencyId, isDiamonds) in new[]
		{
			(ECSIndexHelper.Instance.GetCoinGlobalId(), false),
			(ECSIndexHelper.Instance.GetDiamondGlobalId(), true),
		})
			if (gifts.Find(g => g.id == currencyId) is { } total)
				Events.MailRewardReceived(total.number, isDiamonds);
		if (gifts.Count > 0)
			ReceiveRewardHandler.Show(gifts.Take(MaxShown), chests, alreadySeen: taken.Attachments.Count == 1);
	}

	/// <summary>Combines the rewards of several mailbox messages, so that each item is listed once.</summary>
	static List<VC_GiftItem> Merge(GetAttachmentMsg taken)
	{
		var (index, contents) = (ECSIndexHelper.Instance, taken.Attachments);
		List<VC_GiftItem> gifts = [];
		EmailAttachContent all = new();
		foreach (var content in contents)
			all.Add(content.AsChestContent);
		Add(ChestReward.FromContent(all.AsChestContent).Select(static r => ((int)r.GlobalId, r.Count)));
		Add(contents.Select(c => (index.GetLotteryChipGlobalId(), c.LotteryChip)));
		Add(contents.Select(c => (index.GetEnergyGlobalId(), c.Energy)));
		gifts.AddRange(taken.Id.Select(EmailManager.Instance.GetEmail).SelectMany(static m => m?.Attachment?.Attach ?? [])
			.Where(a => index.GetSecondIndexInfo(a.GlobalId) is { } reward && !kindsInAnswer.Contains(reward.IndexType)
				&& !gifts.Exists(g => g.id == a.GlobalId))
			.GroupBy(static a => a.GlobalId, static a => a.Count)
			.Select(static group => new VC_GiftItem((int)group.Key, group.Contains(-1) ? -1 : group.Sum())));
		// Count the chests by the contents that the server has sent for each of them. Use the response's Chest field only if there are no
		// contents, because it can only hold one type of chest for each mailbox message.
		Add(contents.SelectMany(static c => c.ChestContent).Select(static c => (c.ChestLvId, 1)));
		Add(contents.Where(static c => c.ChestContent.Count == 0).Select(static c => c.Chest).OfType<ChestAttach>()
			.Select(static c => ((int)c.ChestId, c.ChestCount)));
		return gifts;

		void Add(IEnumerable<(int Id, int Count)> rewards)
		{
			foreach (var group in rewards.GroupBy(static t => t.Id, static t => t.Count))
				if (group.Sum() is > 0 and var count)
					gifts.Add(new(group.Key, count));
		}
	}
}
