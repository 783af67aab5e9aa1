/*
 * Replaces the chest scene with a grid of reward cards, split into pages. Play runs
 * PlayRewardAnimation last; it fills the queue of pages and shows the first one. Each ShowPage
 * call takes one page from the queue, and Back calls it again until the queue is empty, then
 * closes the window. Back does nothing until ShowPage has set isPageShown, so a page can't be left
 * while its cards are still appearing.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// Shows all rewards of the chest together at the end.
partial class OpenChestShow
{
	const string CardTemplate = "UIPrefab/ViewComponet/OpenChest/ChestRewardCard";

	const float firstScale = 0.3f, CardInterval = 0.1f;

	const int CardsPerPage = 12, MaxColumns = 6;

	const float MaxGridWidth = 1800, MaxGridHeight = 670, MaxCardScale = 1.4f;

	/// <summary>
	/// Mark is the name of the card's child node to switch on, or empty for none.
	/// </summary>
	readonly Queue<(GiftLook Gift, string Count, string Mark)[]> pages = [];

	void ClearStage()
	{
		ReadOnlySpan<string> parts =
			["OpenButton", "ChestNameText", "SkipButton", "CardPanel", "RollCount", "ChestImage", "ChestShadow"];
		foreach (var part in parts)
			this.SetShown(part, false);
	}

	IEnumerator PlayRewardAnimation()
	{
		ClearStage();
		SetLightColour(look.Light);
		this.SetShown("ResultRoot", true);
		this.SetText("YouGotText", TextManager.Instance["TXT_You_Get"]);
		foreach (var page in ReportAndListResults().Chunk(CardsPerPage))
			pages.Enqueue(page);
		yield return ShowPage();
	}

	IEnumerator ShowPage()
	{
		SoundsManger.Instance.Play(SoundID.PrizeGet);
		// Without any rewards the queue is empty, but an empty page still appears, so that its
		// button can close the window.
		var results = pages.TryDequeue(out var page) ? page : [];
		this.SetButton("Button", TextManager.Instance[pages.Count > 0 ? Texts.Next : Texts.Ok], Back)!.Node.Active = false;
		var grid = Node.FindChildRecursive("ResultGrid")!;
		grid.DestroyChildren();
		// Up to six cards form one row, more are split into two: 7 cards need 4 columns, 12 need
		// 6.
		grid.Get<GridLayout>()!.Columns =
			Math.Clamp(results.Length <= MaxColumns ? results.Length : (results.Length + 1) / 2, 1, MaxColumns);
		List<Node> cards = [];
		foreach (var (gift, count, badge) in results)
			if (ResourceManager.Instance.Load<Node>(CardTemplate)?.Copy(grid) is { } card)
			{
				card.Get<ChestCard>()!.Show(gift, count);
				if (badge.Length > 0)
					card.SetShown(badge, true);
				card.LocalScale = Vector3.Zero;
				cards.Add(card);
			}
		// The tighter limit wins: a grid of 1200 x 800 could grow by 1.5 in width, but is scaled
		// to about 0.84 to fit the height.
		var scale = Math.Min(MaxCardScale, Math.Min(MaxGridWidth / grid.Rect!.Preferred.X, MaxGridHeight / grid.Rect.Preferred.Y));
		grid.LocalScale = new(scale, scale, 1);
		foreach (var card in cards)
		{
			Tween.Scale(card, Vector3.One, firstScale).With(Ease.Spring);
			if (!_skipAnimation)
				yield return Wait.Seconds(CardInterval);
		}
		yield return Wait.Seconds(firstScale);
		isPageShown = true;
		this.SetShown("Button", true);
	}

	/// <summary>Lists all rewards of the chest with all coins on a single card, and reports them to analytics.</summary>
	List<(GiftLook, string, string)> ReportAndListResults()
	{
		List<(GiftLook, string, string)> results = [];
		// Includes the coins paid for spare cards: 50 coins and a reward with 20 spare coins give
		// one card with 70.
		var coins = rewards.Sum(static r => r.Type == ContentType.Coin ? r.Count : r.SpareCoins);
		if (coins > 0)
		{
			var gift = new ChestReward(ContentType.Coin, 0, coins).Look;
			results.Add((gift, gift.Count, ""));
		}
		// Leaves out rewards whose cards are all spare, and counts just the used ones otherwise: 5
		// cards with 2 spare show "x3". This loop also sends the events, so a second call would
		// report the rewards twice.
		foreach (var reward in rewards)
			if (reward.Type != ContentType.Coin && reward.Count > reward.SpareCards)
			{
				var usedReward = reward with { Count = reward.Count - reward.SpareCards };
				results.Add((usedReward.Look, "x" + usedReward.Look.Count,
					!reward.UnlocksItem ? "" : ChestNewRes.AttributeGain(reward) > 0 ? "BetterImage" : "NewImage"));
				Events.ChestRewardReceived(usedReward.GlobalId, usedReward.Count);
			}
		return results;
	}
}
