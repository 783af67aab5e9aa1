using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// Shows the rewards of the chest one after the other.
partial class OpenChestShow
{
	/// <summary>Durations of the card animations, in seconds.</summary>
	const float moveOverTime = 0.33f, AnimInterval = 0.12f, TurnTime = 0.35f, FillTime = 0.5f, ReadTime = 1.4f;

	/// <summary>How long to wait for the server to confirm that the player has equipped a new item, in seconds.</summary>
	const float EquipTimeout = 3;

	/// <summary>The maximum number of cards that fly out of the chest for a single reward.</summary>
	const int MaxFlyingCards = 6;

	ChestNewRes newRes => Node.GetBelow<ChestNewRes>()!;

	IEnumerator Reveal(ChestReward reward)
	{
		var (card, gift) = (Node.FindChildRecursive("BigCard")!, reward.Look);
		this.SetShown("CardPanel", true);
		this.SetShown("InfoPanel", false);
		card.Active = false;
		SetLightColour(LightColour(gift.Colour));

		List<Node> flyingCards = [];
		var flyingCardCount = Math.Min(CountCards(reward), MaxFlyingCards);
		for (var i = 0; i < flyingCardCount; i++)
		{
			flyingCards.Add(FlyCard(gift.Colour, card.Rect!));
			yield return WaitOrTap(AnimInterval);
		}
		resTotalCount -= CountCards(reward);
		ShowRemainingCards();
		yield return WaitOrTap(moveOverTime - AnimInterval);
		flyingCards.ForEach(static flyingCard => flyingCard.Destroy());
		yield return TurnOver(card, gift, reward);

		ShowInfo(reward);
		yield return WaitOrTap(reward.UnlocksItem ? FillTime + 0.2f : ReadTime);
	}

	/// <summary>Lets the player equip a new item from the chest.</summary>
	IEnumerator OfferToWear(ChestReward reward)
	{
		reward = ChestNewRes.FindStrongest(reward, rewards);
		var mustAsk = ChestNewRes.CanOnlyEquipHere(reward);
		// If the player has skipped the animation, don't ask whether they want to put on the new item, because they can do this later in
		// the wardrobe. Beginners can't change their equipment there yet, so always ask them about a better item.
		if (_skipAnimation && !mustAsk)
			yield break;
		if (_skipAnimation)
			ClearStage();
		var (hasAnswered, hasPutOn) = (false, false);
		newRes.Show(reward, putOn => (hasAnswered, hasPutOn) = (true, putOn));
		if (!mustAsk)
			skipButton.Node.ToFront();
		while (!hasAnswered && (mustAsk || !_skipAnimation))
			yield return null;
		newRes.Node.Active = false;
		// Wait until the server has equipped the item, because the next new item is compared with what the player is wearing.
		for (var end = Clock.Now + EquipTimeout; hasPutOn && !ChestNewRes.IsEquipped(reward) && Clock.Now < end;)
			yield return null;
	}

	static string LightColour(string colour) => colour switch
	{
		"green" => "#9CF08A",
		"blue" => "#9BC8FF",
		"violet" => "#D9A2FF",
		"gold" => "#FFE28A",
		_ => "#C7D7E6",
	};

	Node FlyCard(string colour, UIRect target)
	{
		var template = Node.FindChildRecursive("FlyingCard")!;
		var flying = template.Copy(template.Parent);
		flying.Get<Image>()!.Sprite = ChestCard.LoadBackImage(colour);
		flying.Active = true;
		var (from, to) = (Chest.Rect!.AnchoredPosition + new Vector2(0, 80), target.AnchoredPosition);
		var endScale = target.Width / flying.Rect!.Width;
		// Move the card to its starting point now, because its animation only starts in the next frame.
		Animate(0);
		Tween.Run(moveOverTime, Animate, flying);
		return flying;

		void Animate(float t)
		{
			flying.Rect!.AnchoredPosition = Vector2.Lerp(from, to, t) + new Vector2(0, 260 * MathF.Sin(t * MathF.PI));
			flying.LocalEuler = new(0, 0, 360 * (1 - t));
			flying.LocalScale = new(float.Lerp(0.3f, endScale, t));
		}
	}

	IEnumerator TurnOver(Node card, GiftLook gift, ChestReward reward)
	{
		card.Get<ChestCard>()!.Show(gift, "+" + gift.Count);
		var (back, front) = (card.FindChildRecursive("CardBack")!, card.FindChildRecursive("Face")!);
		back.Get<Image>()!.Sprite = ChestCard.LoadBackImage(gift.Colour);
		card.Active = true;
		var isRare = gift.Colour is "violet" or "gold";
		SoundsManger.Instance.Play(isRare ? SoundID.PrizeGet : SoundID.Hint);
		Tween.Run(TurnTime, t =>
		{
			card.LocalScale = new(MathF.Abs(MathF.Cos(t * MathF.PI)), 1 + 0.08f * MathF.Sin(t * MathF.PI), 1);
			(back.Active, front.Active) = (t < 0.5f, t >= 0.5f);
		}, card);
		this.SetShown("NewMark", reward.UnlocksItem);
		yield return WaitOrTap(TurnTime);
		if (isRare)
			Burst(card.Rect!.AnchoredPosition, 14);
	}

	/// <summary>
	/// Shows the reward's name and type. For items that are unlocked by collecting cards, also shows how many cards the player has.
	/// </summary>
	void ShowInfo(ChestReward reward)
	{
		this.SetShown("InfoPanel", true);
		this.SetText("RarityText", reward.Type == ContentType.Equipment && EquipManager.Instance.GetEquipment(reward.Id) is { } item
			? EquipRarityHelper.GetRarityStr(item.rarity)
			: reward.Look.Name);
		if (Node.Get<Text>("RarityText") is { } rarityText)
			rarityText.Finish = reward.Look.Colour switch
			{
				"green" => TextFinish.Green,
				"violet" => TextFinish.Violet,
				"gold" => TextFinish.Gold,
				_ => TextFinish.Silver,
			};
		var hasSpareCards = reward.SpareCards > 0 || reward.CostumeSeconds > 0;
		// For some items, the name and the type are the same text, for example "Hair". Don't show it twice. Instead of the type, show how
		// many cards the player needs to unlock the item.
		this.SetText("KindText", reward.NeededCards > 0 && !hasSpareCards && reward.Description == reward.Look.Name
			? TextManager.Instance.Fill(Texts.CardsNeeded, reward.NeededCards)
			: reward.Description);
		this.SetText("SpareText",
			reward.CostumeSeconds > 0 ? "+" + TimeHelper.getDayAndHourStr(reward.CostumeSeconds)
				: TextManager.Instance[Texts.SpareCardsBecomeCoins], hasSpareCards);
		ShowMoney(reward);
		this.SetShown("CardBar", reward.NeededCards > 0 && !hasSpareCards);
		if (reward.NeededCards <= 0 || hasSpareCards || Node.Get<Image>("CardFill") is not { } bar)
			return;
		Fill(reward.OwnedCards);
		Tween.Value(reward.OwnedCards, reward.OwnedCards + reward.Count, FillTime, Fill, bar.Node);

		void Fill(float cardsOwned)
		{
			// If some cards are left after unlocking the item, show them as progress towards its next rank.
			var (cards, cardsNeeded) = cardsOwned > reward.NeededCards && reward.NextRankCards > 0
				? (cardsOwned - reward.NeededCards, reward.NextRankCards)
				: (cardsOwned, reward.NeededCards);
			bar.FillAmount = Math.Clamp(cards / cardsNeeded, 0, 1);
			this.SetText("CardBarText", $"{(int)cards} / {cardsNeeded}");
		}
	}

	/// <summary>
	/// If the reward is coins or diamonds, shows the player's new balance. If it contains cards that the player no longer needs, shows how
	/// many coins they get for these cards.
	/// </summary>
	void ShowMoney(ChestReward reward)
	{
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData;
		var text = reward.Type switch
		{
			ContentType.Coin => GetValueHelper.Instance.GetValue((int)(me?.CoinCount ?? 0)),
			ContentType.Diamond => GetValueHelper.Instance.GetValue((int)(me?.Diamond ?? 0)),
			_ => reward.SpareCoins > 0 ? $"+{reward.SpareCoins}" : "",
		};
		this.SetText("SpareCoinText", text, text.Length > 0);
		this.SetShown("SpareCoin", text.Length > 0);
		this.SetSprite("SpareCoin", reward.Type == ContentType.Diamond ? "UI/kit/icon-diamond" : "UI/kit/icon-coin");
	}
}
