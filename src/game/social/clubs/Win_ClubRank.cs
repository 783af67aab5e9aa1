/*
 * Shows the player's competition group as a ranking, with the time left, and cycles through the
 * rewards for each range of places. OnOpen fills the ranking, starts a timer that updates the time
 * each second, and starts PlayAni for the rewards. A ClubMatchGroupMsg refreshes the ranking and
 * the tip, but not the rewards.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the clubs in the weekly competition and the rewards for each place.</summary>
public sealed class Win_ClubRank : UIWindowBase
{
	/// <summary>How long the window shows the rewards for one range of places before it shows the next ones, in seconds.</summary>
	const float PageTime = 2;

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("BackButton", null, CloseWindow);
		LoadClubGroupInfo();
		ShowRemainTime();
		RegisterTimer(1, ShowRemainTime, isLooped: true);
		WindowStartCourtine(PlayAni());
	}

	void ShowRemainTime() => this.SetText("RemainTimeText", ClubMatch.TimeLeftText);

	void LoadClubGroupInfo()
	{
		List<RankingEntry> entries = [.. ClubMatch.Group.Select(static c => RankingEntry.Of(c) with { Score = c.ClubMatchFans })];
		// Places count from 1, so place 3 picks entries[2]. Place 0 means no entry of the player's
		// own, and null is passed.
		Node.GetBelow<RankingBoard>()!.Fill(entries, ClubMatch.Place is > 0 and var place ? entries[place - 1] : null, ClubMatch.Place);
		// With 10 members required and 7 in the club, 3 are missing and the tip says so. With none
		// missing, it tells about the next draw instead. The tip is meant for an empty group only.
		var missing = (Data.Login.clubConfigMsg?.ClubMatchMinMemberCount ?? 0) - (Data.Login.myClubDataMsg?.Members.Count ?? 0);
		var tip = missing > 0 ? TextManager.Instance.Fill(Texts.ClubMatchMembersMissing, missing) : ClubMatch.NextDrawText;
		this.SetText("TipText", tip, entries.Count == 0);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is ClubMatchGroupMsg)
			LoadClubGroupInfo();
	}

	/// <summary>
	/// Reads the awards once, so a list that arrives later is not picked up until the window opens
	/// again.
	/// </summary>
	IEnumerator PlayAni()
	{
		var awards = Data.Login.clubMatchAwardsMsg?.Awards ?? [];
		var pages = Node.FindChildRecursive("Pages")!;
		for (var i = 0; i < awards.Count; i++)
			UITools.GetItem(pages, i);
		UITools.HideChild(pages, awards.Count);
		// With 3 awards the index runs 0, 1, 2, 0 and so on. The test for an empty list ends the
		// routine before an award is read or the remainder is taken by zero.
		for (var index = 0; awards.Count > 0; index = (index + 1) % awards.Count)
		{
			PageAni(awards[index]);
			for (var i = 0; i < awards.Count; i++)
				pages.Children[i].Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(i == index ? "UI/kit/page-on" : "UI/kit/page");
			yield return Wait.Seconds(PageTime);
		}
	}

	void PageAni(ClubMatchAward band)
	{
		// A range of one place shows a single number, such as 1, and a wider one shows both ends,
		// such as 4 – 10.
		this.SetText("Places", band.RankStart == band.RankEnd ? Number(band.RankStart) : $"{Number(band.RankStart)} – {Number(band.RankEnd)}");
		this.SetText("CdrCoinAward", Number(band.CdrCoin));
		this.SetText("CdrDiamondAward", Number(band.CdrDiamon));
		this.SetText("ViceCdrCoinAward", Number(band.ViceCdrCoin));
		this.SetText("ViceCdrDiamondAward", Number(band.ViceCdrDiamond));
		this.SetText("MemberCoinAward", Number(band.MemberCoin));
		this.SetText("MemberDiamondAward", Number(band.MemberDiamond));
	}

	static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);
}
