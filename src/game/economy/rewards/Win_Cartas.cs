/*
 * Opens the player's next fan letter with an animation and lets them collect its gifts, directly
 * for the first letter and otherwise after a video or with a ticket. Each way leads to GetReward,
 * which blocks the button and asks the server for the gifts. HandleResponse sets collected and
 * shows what the server granted, after which a MsgPlayCloseAni message closes the window.
 * Me.LastCartasLevelId selects both the letter and its gifts.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a letter from a fan and its gifts.</summary>
public sealed class Win_Cartas : UIWindowBase
{
	const float SlideTime = 0.5f, SlideDistance = 620;

	const float GiftPopTime = 0.35f, GiftDelay = 0.12f;

	bool collected;
	Button? collectButton;

	static PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	/// <summary>Whether this is the player's first fan letter, whose gifts they can collect without watching a video.</summary>
	bool isFirstLetter;

	/// <summary>Whether the tutorial has opened this window.</summary>
	bool isTutorial;

	/// <summary>
	/// OnOpen also hides the close button in the tutorial, so that the player can't skip the gifts.
	/// </summary>
	public override bool EscKeyBack => !isTutorial;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		isFirstLetter = Me.LastCartasLevelId == 0;
		isTutorial = isFirstLetter && Archive.GetGuidLevel() == GuidLevel.RecieveCartasSkill;
		this.SetText("TitleText", TextManager.Instance[Texts.FanLetter]);
		collectButton = this.SetButton("CollectGiftAdsButton", null, isFirstLetter ? GetReward : WatchVideo);
		this.SetText("CollectGiftText", TextManager.Instance[Texts.CollectGifts]);
		if (this.SetButton("CloseButton", null, CloseWindow) is { } closeButton)
			closeButton.Node.Active = !isTutorial;
		if (collectButton?.Node.FindChildRecursive("AdImage") is { } adIcon)
			adIcon.Active = !isFirstLetter;
		Events.VideoOffered(VideoPlacement.FanLetter);
		ShowLetter();
		// ShowGifts runs before the animation starts, because it is evaluated as an argument. The
		// cards therefore already exist, at scale zero, while the letter slides in.
		WindowStartCourtine(OpenEnvelop(ShowGifts()));
		if (!isFirstLetter)
			OfferTickets();
	}

	void ShowLetter()
	{
		if (FanLetterBook.TakeNext((int)Me.LastCartasLevelId + 1) is not { } letter)
			return;
		this.SetText("CartasContentText", TextManager.Instance[letter.Body]);
		this.SetText("RecieverText", TextManager.Instance.Fill(letter.Greeting, Me.Nickname));
		this.SetText("AddresserText", $"{(string)TextManager.Instance[letter.Sender]}\n{letter.Line}");
	}

	/// <summary>
	/// The list starts at 0, so the number of the last letter is also the index of the next one. If
	/// it is 3, ShowLetter asks for letter 4 and this reads element 3. Past the end of the list,
	/// there are no gifts.
	/// </summary>
	static IEnumerable<AttachAwardData> Gifts =>
		DataCenter.Instance.Login.letterFromFans.CartasDatas.ElementAtOrDefault((int)Me.LastCartasLevelId)?.AttachAwardDatas ?? [];

	List<Node> ShowGifts()
	{
		List<Node> cards = [];
		if (Node.FindChildRecursive("Content") is not { Children: [var template, ..] } list)
			return cards;
		foreach (var gift in Gifts)
		{
			var card = template.Copy(list);
			card.Get<CartasGift>()?.SetCartasGiftInfo(new((int)gift.AttachAwardid, (int)gift.AttachAwardNum));
			card.LocalScale = default;
			cards.Add(card);
		}
		// Hide the template only after the loop, so that it is still active while it is copied.
		template.Active = false;
		list.Get<GridLayout>()!.Columns = Math.Max(1, cards.Count);
		return cards;
	}

	/// <summary>
	/// The cards' animations overlap, because each takes 0.35 seconds but the next starts after
	/// 0.12. The third card starts at 0.5 + 2 * 0.12 = 0.74 seconds.
	/// </summary>
	IEnumerator OpenEnvelop(List<Node> gifts)
	{
		if (Node.FindChildRecursive("Letter") is { } letterNode)
		{
			var endPosition = letterNode.LocalPosition;
			letterNode.LocalPosition = endPosition with { Y = endPosition.Y - SlideDistance };
			Tween.Move(letterNode, endPosition, SlideTime);
		}
		yield return Wait.Seconds(SlideTime);
		foreach (var gift in gifts)
		{
			Tween.Scale(gift, System.Numerics.Vector3.One, GiftPopTime).With(Ease.Spring);
			yield return Wait.Seconds(GiftDelay);
		}
	}

	// Collecting the gifts

	void OfferTickets()
	{
		if (!RemoveAdsBox.HasTicket(SpecialAdTicketType.LetterFromFans) && Node.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, () =>
			{
				Events.TicketChosen(VideoPlacement.FanLetter);
				GetReward();
			});
		if (collectButton != null)
			RemoveAdsBox.Init(collectButton.Node, GetReward, SpecialAdTicketType.LetterFromFans);
	}

	void WatchVideo() => AdsManager.Instance.WatchVideo(VideoPlacement.FanLetter, GetReward);

	void GetReward()
	{
		EnableCollect(false);
		Game.Instance.SendExternalMsg(new GetAttachedGift { AttachAwardDatas = { Gifts } });
		ViewManager.Instance.OpenCircleLoadingWindow();
		// If the server doesn't respond, the player can try again after this time.
		RegisterTimer(ViewManager.CIRCLE_LOADING_WAIT_TIME, () => EnableCollect(true));
	}

	void EnableCollect(bool enabled)
	{
		if (collectButton != null)
			collectButton.Interactable = enabled;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case GetAttachedGift answer:
				HandleResponse(answer);
				break;
			// Other rewards send this message too, so it only closes the window once this letter's
			// gifts have arrived.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgPlayCloseAni } when collected:
				CloseWindow();
				break;
		}
	}

	void HandleResponse(GetAttachedGift answer)
	{
		if (answer.AttachAwardDatas.Count == 0)
		{
			ViewManager.Instance.CloseCircleLoadingWindow();
			EnableCollect(true);
			return;
		}
		// Set this before showing the gifts, because RewardFlight.Show sends MsgPlayCloseAni
		// itself, and the window ignores that message until then.
		collected = true;
		List<VC_GiftItem> gifts = [.. answer.AttachAwardDatas.Select(g => new VC_GiftItem((int)g.AttachAwardid, (int)g.AttachAwardNum))];
		foreach (var coins in gifts.Where(g => g.id == ECSIndexHelper.Instance.GetCoinGlobalId()))
			Events.FanLetterRewardReceived(coins.number);
		ReceiveRewardHandler.Show(gifts, answer.AttachAwardDatas.Select(static g => g.Chest).OfType<ChestContent>(), alreadySeen: true);
		Archive.SetMailNoAds(false);
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
		RemoveAdsBox.Release();
		if (collected && isTutorial)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgResieveCartasSkill));
	}
}
