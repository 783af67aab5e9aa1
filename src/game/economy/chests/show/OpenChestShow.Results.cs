using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// At the end: everything side by side.
partial class OpenChestShow
{
	const string CardTemplate = "UIPrefab/ViewComponet/OpenChest/ChestRewardCard";

	const float firstScale = 0.3f, BetweenCards = 0.1f;

	const int Columns = 7;

	/// <summary>Room for the rows of cards; more of them are smaller.</summary>
	const float Height = 670;

	IEnumerator PlayRewardAnimation()
	{
		foreach (var part in (ReadOnlySpan<string>)["OpenButton", "ChestNameText", "SkipButton", "CardPanel", "RollCount", "ChestImage", "ChestShadow"])
			this.SetShown(part, false);
		Light(look.Light);
		this.SetShown("ResultRoot", true);
		this.SetShown("Button", false);
		this.SetText("YouGotText", TextManager.Instance["TXT_You_Get"]);
		SoundsManger.Instance.Play(SoundID.PrizeGet);

		var results = Results();
		var grid = Node.Find("ResultGrid")!;
		grid.Get<GridLayout>()!.Columns = Math.Clamp(results.Count <= Columns ? results.Count : (results.Count + 1) / 2, 1, Columns);
		List<Node> cards = [];
		foreach (var (gift, count) in results)
			if (ResourceManager.Instance.Load<Node>(CardTemplate)?.Copy(grid) is { } card)
			{
				card.Get<ChestCard>()!.Show(gift, count);
				card.LocalScale = Vector3.Zero;
				cards.Add(card);
			}
		var size = Math.Min(1, Height / grid.Rect!.Preferred.Y);
		grid.LocalScale = new(size, size, 1);
		foreach (var card in cards)
		{
			Tween.Scale(card, Vector3.One, firstScale).With(Ease.Spring);
			if (!_skipAnimation)
				yield return Wait.Seconds(BetweenCards);
		}
		yield return Wait.Seconds(firstScale);
		over = true;
		this.SetShown("Button", true);
	}

	/// <summary>All coins lie on one card, also those for spare cards.</summary>
	List<(GiftLook, string)> Results()
	{
		List<(GiftLook, string)> results = [];
		var coins = rewards.Sum(static r => r.Type == ContentType.Coin ? r.Count : r.Coins);
		if (coins > 0)
		{
			var gift = new ChestReward(ContentType.Coin, 0, coins).Look;
			results.Add((gift, gift.Count));
		}
		foreach (var reward in rewards)
			if (reward.Type != ContentType.Coin && reward.Count > reward.Spare)
			{
				var gift = (reward with { Count = reward.Count - reward.Spare }).Look;
				results.Add((gift, "x" + gift.Count));
				if (reward.Type == ContentType.Diamond)
					SdkLogManager.LogGetCoinsEvent("钻石", "开启宝箱", reward.Count, 1);
			}
		return results;
	}
}
