using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A row of the league table, with a player's points and the reward for their place.</summary>
public sealed class VC_LeaguePlayerItem : Component
{
	public void SetPlayerInfo(LeagueSameOfGroupPlayerData data)
	{
		var isLocalPlayer = data.UserId == DataCenter.Instance.MyId;
		// Show the local player's current name and country, because the league table from the server may still contain old ones.
		var me = isLocalPlayer ? DataCenter.Instance.MyPlayerMsg?.BasicData : null;
		Get<Button>()?.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = data.UserId }));
		var background = isLocalPlayer ? "UI/kit/row-on" : data.Place % 2 == 0 ? "UI/kit/row-alt" : "UI/kit/row-plain";
		Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(background);
		ShowPlace(data.Place);
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("HeadSclpture")!, data.HeadIcon, data.UserId, data.Appearances);
		GiftHelper.Show(Node, "Frame", isLocalPlayer ? "UI/kit/frame-gold" : "UI/kit/frame-blue");
		this.ReplaceText("PlayerName", me?.Nickname ?? data.Nickname);
		this.ReplaceText("FansNum", GetValueHelper.Instance.GetValue(data.Fans));
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, me?.Nation ?? data.Nation);

		var rewards = DataCenter.Instance.Login.GetRewardId(DataCenter.Instance.Login.playerLeagueLevel, data.Place);
		var slots = Node.FindChildRecursive("RewardContent")!.Children;
		for (var i = 0; i < slots.Count; i++)
		{
			slots[i].Active = i < rewards.Count;
			if (i < rewards.Count)
				slots[i].Get<CommodityItem>()?.SetCartasGiftInfo((int)rewards[i].Id, rewards[i].Count, rewards[i].IdStr);
		}
	}

	/// <summary>Shows the player's place in the league table, with a medal for the first three.</summary>
	public void ShowPlace(int place) => ShowPlace(Node, place);

	internal static void ShowPlace(Node row, int place)
	{
		row.ReplaceText("Rank", place > 3 ? place.ToString(CultureInfo.InvariantCulture) : "");
		GiftHelper.Show(row, "RankImage", place is > 0 and <= 3 ? $"UI/Leaderboard/icon_rank{place}" : null);
	}
}
