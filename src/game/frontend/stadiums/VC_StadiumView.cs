using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The page on which the player selects a stadium from a row of cards. Behind the cards, it shows the stadium whose card is in the middle.
/// </summary>
public sealed class VC_StadiumView : VC_SelectView
{
	/// <summary>
	/// How fast the list moves to the nearest stadium card, in canvas units per second. After a fast swipe, the list keeps scrolling until
	/// it has slowed down to this speed.
	/// </summary>
	const float ScrollSpeed = 800;

	const float UnveilTime = 1;

	/// <summary>Whether the player was already warned that they have no energy.</summary>
	public static bool isShowEnergy { get; private set; }

	public static void SetEnergyWarningShown(bool wasShown) => isShowEnergy = wasShown;

	readonly List<VC_Stadium> cards = [];
	ScrollRect scrollView = null!;
	Tween? scrollTween;
	bool isPositioned;

	/// <summary>The distance between two stadium cards, in canvas units.</summary>
	float CardDistance => cards[1].Node.LocalPosition.X - cards[0].Node.LocalPosition.X;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		StartRoutine(Blur());
		var (stadiums, newestStadium) = (StadiumManager.Instance, DataCenter.Instance.UnlockedMaxStaNum);
		// Don't show the animation for a newly unlocked stadium before a practice match.
		var lastSeenStadium = newestStadium == 1 || Tutorial.IsPracticeMatch ? newestStadium : SavedSettings.GetInt("StadiumId");
		if (!Tutorial.IsPracticeMatch)
			SavedSettings.Set("StadiumId", newestStadium);

		scrollView = Node.GetBelow<ScrollRect>()!;
		scrollView.DragBegan += () => scrollTween?.Kill();
		// One step of the mouse wheel scrolls by one stadium card.
		scrollView.WheelStep = 600;
		// The last stadium in the list isn't playable.
		foreach (var stadium in stadiums.StadiumItems.SkipLast(1))
			if (Assets.Spawn("UIPrefab/ViewComponet/GameSelect/VC_Stadium", scrollView.Content)?.Get<VC_Stadium>() is { } card)
			{
				card.SetStadiumInfo(stadium, () => Choose(card.Id));
				cards.Add(card);
				if (cards.Count == 1)
					SetPadding(card);
			}
		stadiums.ReEvaluatePlayerCount();
		StartRoutine(lastSeenStadium == newestStadium || newestStadium < 2 || newestStadium > cards.Count
			? ShowSelected()
			: ShowNewest(newestStadium));
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkillOver && newestStadium == 1)
			Tutorial.ExplainNextStadium(BackButton.Node);
	}

	/// <summary>Adds padding at both ends of the list, so that the first and the last stadium card can be centred.</summary>
	void SetPadding(VC_Stadium card)
	{
		var padding = (scrollView.Node.Rect!.Size.X - card.Node.Rect!.Size.X) / 2;
		scrollView.Content!.Get<LinearLayout>()!.Padding = new(padding, padding, 0, 0);
	}

	void Choose(uint id)
	{
		StadiumManager.Instance.SetSelectedStadiumId(id);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgSelectStadium));
		StartRoutine(DelayClose());
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgSelectStadium)
			cards.ForEach(static c => c.ShowSelection());
	}

	public override void OnStateChanged() => cards.ForEach(static c => c.ShowRequirements());

	IEnumerator ShowSelected()
	{
		yield return null;
		scrollView.Offset = new((StadiumManager.Instance.SelectedStadiumId - 1) * CardDistance, 0);
		isPositioned = true;
	}

	IEnumerator ShowNewest(int newestStadium)
	{
		var card = cards[newestStadium - 1];
		card.ShowLocked();
		yield return null;
		scrollView.Offset = new((newestStadium - 2) * CardDistance, 0);
		ScrollToCard(newestStadium - 1, UnveilTime);
		isPositioned = true;
		yield return Wait.Seconds(UnveilTime);
		card.FadeOutLock();
	}

	void ScrollToCard(int cardIndex, float seconds)
	{
		scrollView.Velocity = Vector2.Zero;
		scrollTween = Tween.Value(scrollView.Offset.X, cardIndex * CardDistance, seconds, x => scrollView.Offset = new(x, 0), Node);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (!isPositioned)
			return;
		var scrollPosition = scrollView.Offset.X / CardDistance;
		var centreCard = Math.Clamp((int)MathF.Round(scrollPosition), 0, cards.Count - 1);
		for (var i = 0; i < cards.Count; i++)
		{
			cards[i].SetDistance(Math.Abs(i - scrollPosition));
			if (Node.Get<Image>($"Page{i + 1}") is { } page)
				page.Sprite = ResourceManager.Instance.Load<Sprite>(i == centreCard ? "UI/kit/page-on" : "UI/kit/page");
		}

		var speed = scrollView.Velocity.X;
		if (scrollView.Dragging || scrollTween is { Over: false } || Math.Abs(speed) > ScrollSpeed)
			return;
		if (Math.Abs(scrollPosition - centreCard) < 0.01f)
			SwitchStadium(cards[centreCard].Id);
		else
		{
			// Prefer the next card in the direction of the swipe. Otherwise, the list would return to the same card after a slow swipe.
			var targetCard = Math.Clamp((int)MathF.Round(scrollPosition + Math.Sign(speed) * 0.3f), 0, cards.Count - 1);
			ScrollToCard(targetCard, Math.Abs(targetCard - scrollPosition) * CardDistance / ScrollSpeed);
		}
	}
}
