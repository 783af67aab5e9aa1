using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows what came out of one mail or many: of many all things in one window, then the chests, one after the other.</summary>
static class MailGifts
{
	/// <summary>What fits into the window at a glance.</summary>
	const int Shown = 6;

	public static void Show(GetAttachmentMsg taken)
	{
		Queue<ChestContent> chests = new(taken.Attachments.SelectMany(static a => a.ChestContent));
		List<VC_GiftItem> gifts = [.. Merge(taken.Attachments).Take(Shown)];
		if (gifts.Count == 0)
			OpenChests();
		else
			RewardFlight.Tell(gifts, chests.Count > 0 ? OpenChests : null, seen: taken.Attachments.Count == 1);

		void OpenChests() => ReceiveRewardHandler.OpenChests(chests, static () => { });
	}

	/// <summary>Money first, then cards and skills, chests last; the same thing out of two mails is counted together.</summary>
	public static List<VC_GiftItem> Merge(IReadOnlyCollection<EmailAttachContent> contents)
	{
		var index = ECSIndexHelper.Instance;
		List<VC_GiftItem> gifts = [];
		EmailAttachContent all = new();
		foreach (var content in contents)
			all.Add(content.Things);
		Add(ChestReward.All(all.Things).Select(static r => ((int)r.GlobalId, r.Count)));
		Add(contents.Select(c => (index.GetLotteryChipGlobalId(), c.LotteryChip)));
		Add(contents.Select(c => (index.GetEnergyGlobalId(), c.Energy)));
		Add(contents.Select(static c => c.Chest).OfType<ChestAttach>().Select(static c => ((int)c.ChestId, (int)c.ChestCount)));
		return gifts;

		void Add(IEnumerable<(int Id, int Count)> things)
		{
			foreach (var thing in things.GroupBy(static t => t.Id, static t => t.Count))
				if (thing.Sum() is > 0 and var count)
					gifts.Add(new(thing.Key, count));
		}
	}
}
