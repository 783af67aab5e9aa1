using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Shows what came out of one mail or many: all things in one window, then the chests, one after the other.</summary>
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
			RewardFlight.Tell(gifts, chests.Count > 0 ? OpenChests : null);

		void OpenChests() => ReceiveRewardHandler.OpenChests(chests, static () => { });
	}

	/// <summary>Money first, then cards and skills, then chests; the same thing out of two mails is counted together.</summary>
	public static List<VC_GiftItem> Merge(IReadOnlyCollection<EmailAttachContent> contents)
	{
		var index = ECSIndexHelper.Instance;
		List<VC_GiftItem> gifts = [];
		Add(contents.Select(c => (index.GetDiamondGlobalId(), c.DiamondCount)));
		Add(contents.Select(c => (index.GetCoinGlobalId(), c.CoinCount)));
		Add(contents.Select(c => (index.GetLotteryChipGlobalId(), c.LotteryChip)));
		Add(contents.Select(c => (index.GetEnergyGlobalId(), c.Energy)));
		Add(contents.SelectMany(static c => c.Equips).Select(static e => (Global(IndexType.Equipment, e.EquipId), (int)e.FragCount)));
		Add(contents.SelectMany(static c => c.CostumePartFrag).Select(static p => (Global(IndexType.CostumePart, p.PartId), (int)p.FragCount)));
		Add(contents.SelectMany(static c => c.JerseyFrags).Select(static j => (Global(IndexType.Jersey, j.JerseyId), (int)j.FragCount)));
		Add(contents.SelectMany(static c => c.JerseyNumberFrags).Select(static n => (Global(IndexType.JerseyNumber, n.NumberId), (int)n.Count)));
		Add(contents.SelectMany(static c => c.Items).Select(static s => (Global(IndexType.Skill, s.SkillId), s.SkillCount)));
		Add(contents.Select(static c => c.Chest).OfType<ChestAttach>().Select(static c => ((int)c.ChestId, (int)c.ChestCount)));
		return gifts;

		static int Global(IndexType type, uint id) => ECSIndexHelper.Instance.GetGlobalIdBySecondId(type, id);

		void Add(IEnumerable<(int Id, int Count)> things)
		{
			foreach (var thing in things.GroupBy(static t => t.Id, static t => t.Count))
				if (thing.Sum() is > 0 and var count)
					gifts.Add(new(thing.Key, count));
		}
	}
}
