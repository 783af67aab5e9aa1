/*
 * Runs a game in which each shot combines an animation on the TargetStage with a GetGameReward
 * request. Shoot decides how the ball is paid for, then TakeShot sends the request, plays the
 * animation and waits until ReciveMessage has queued the reply. CollectPrize moves a won prize to
 * the list of rewards. isBusy blocks input during a shot or video and isLeaving at the end of the
 * game; ShowState applies both to the controls, so call it after changing either. EndGame runs
 * when all targets are hit, or after Leave has revealed the remaining prizes.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The target game, in which the player shoots golden balls at targets that hide prizes.</summary>
public sealed class GameRewardView : ViewComponetBase
{
	const float FlyTime = 0.6f, EndDelay = 1.5f, LeaveDelay = 2.5f;

	/// <summary>How far from a target's centre a swipe can end and still hit the target, in multiples of the target's radius.</summary>
	const float MaxSwipeDistance = 1.4f;

	/// <summary>The messages for the first to sixth hit.</summary>
	static readonly string[] praise =
	[
		Texts.PraiseFirstHit, Texts.PraiseSecondHit, Texts.PraiseThirdHit,
		Texts.PraiseFourthHit, Texts.PraiseFifthHit, Texts.PraiseSixthHit,
	];

	readonly List<CubeEventItemBind> targets = [];
	/// <summary>
	/// Holds replies until a coroutine takes them, because they can arrive while the animation is
	/// still running. Each waiting coroutine removes one.
	/// </summary>
	readonly Queue<GetGameReward> responses = [];
	readonly List<VC_GiftItem> prizes = [];
	/// <summary>
	/// Uses the same indexes as prizes, but a text is only added when its prize lands. During a
	/// flight, this list is therefore shorter.
	/// </summary>
	readonly List<Text> prizeCounts = [];
	TargetStage? stage;
	/// <summary>
	/// The latest reply to a shot, not to a reveal request. It is null before the first reply, so
	/// no extra ball is available until then.
	/// </summary>
	GetGameReward? lastReward;
	bool isBusy, isDoubled, isLeaving, isSwiping;
	Node? leaveButton;

	static DataCenter Data => DataCenter.Instance;

	static PlayerData Me => Data.MyPlayerMsg!.BasicData;

	/// <summary>
	/// The price list starts at stadium 1: with 3 stadiums unlocked, the price is at index 2.
	/// Without a configuration or an entry, the price is 0.
	/// </summary>
	static uint DoublePrice => Data.Login.myGameRewardConfig?.NeedDiamond.ElementAtOrDefault(Math.Max(0, Data.UnlockedMaxStaNum - 1)) ?? 0;

	/// <summary>
	/// The position of the next extra ball in the price list, or -1 if the player can't get an extra ball now. Extra balls are available
	/// after the player has used all golden balls.
	/// </summary>
	int ExtraBallIndex => lastReward?.ExtraGdCount ?? -1;

	/// <summary>
	/// A price of 0 means either that no extra ball is available or that it costs a video. Check
	/// ExtraBallIndex to tell them apart.
	/// </summary>
	uint ExtraPrice => ExtraBallIndex < 0 ? 0 : Data.Login.myGameRewardConfig?.ExtraCostDiamond.ElementAtOrDefault(ExtraBallIndex) ?? 0;

	public override bool EscKeyBack => false;

	public override Button? CancelButton => leaveButton?.Get<Button>();

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (myPlayer?.GetModel() is { } model)
			model.Active = false;
		if (oppPlayer != null)
			oppPlayer.Node.Active = false;
		stage = new();
		CameraManager.Instance?.SwitchCamera();

		if (Node.FindChildRecursive("Targets") is { Children: [_, ..] } targetNodes)
			for (var i = 0; i < TargetStage.TargetCount; i++)
			{
				// Each click handler needs its own copy of the index. The handlers would all share
				// the loop variable i and see its final value, TargetCount.
				var (target, number) = (UITools.GetItem(targetNodes, i).Get<CubeEventItemBind>()!, i);
				target.Init(() => Shoot(number));
				targets.Add(target);
			}
		if (Node.FindChildRecursive("RewardGrid") is { } rewardGrid)
			for (var i = 0; i < TargetStage.TargetCount; i++)
				UITools.GetItem(rewardGrid, i);
		this.ReplaceText("RewardText", TextManager.Instance[Texts.Rewards]);
		Node.Get<Button>("RewardButton")?.SetClick(BuyDoubling);
		Node.GetBelow<VC_CommonTitle>()?.Open("", () => ViewStartCourtine(Leave()));
		leaveButton = Node.FindChildRecursive("BackButton");
		this.ReplaceText("ResultText", "");
		ShowPrice();
		ShowState();
		if (Archive.GetGoldenBallGuide() < GoldenBallGuide.DailyTasks)
			ViewStartCourtine(Explain());
	}

	static IEnumerator Explain()
	{
		yield return null;
		Tutorial.ShowTip(Texts.HitTheTargets);
	}

	void ShowPrice() => this.ReplaceText("NeedDiamondText", DoublePrice.ToString(CultureInfo.CurrentCulture));

	void ShowState()
	{
		this.ReplaceText("BallCountText", Data.ballCount.ToString(CultureInfo.CurrentCulture));
		foreach (var target in targets)
		{
			target.SetClickable(!isBusy && !isLeaving);
			// An index of -1 hides the price badges while the player can't shoot.
			target.UseExtraGdCount(isBusy || isLeaving ? -1 : ExtraBallIndex, ExtraPrice);
		}
		// Hide the back button until the player has used all golden balls.
		if (leaveButton != null)
			leaveButton.Active = !isBusy && !isLeaving && Data.ballCount == 0;
		if (Node.Get<Button>("RewardButton") is { } button)
			button.Interactable = !isDoubled && !isLeaving;
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (stage == null || Canvas.Main is not { } canvas)
			return;
		for (var i = 0; i < targets.Count; i++)
		{
			// The click areas follow the targets on the stage, so their place and size are
			// calculated again on every update.
			var (centre, radius) = stage.GetScreenCircle(i);
			var (worldCentre, edge) = (canvas.ScreenToWorld(centre), canvas.ScreenToWorld(centre + new Vector2(radius, 0)));
			targets[i].Node.Position = worldCentre;
			// Converts the world radius to a local diameter: a radius of 0.5 under a parent scale
			// of 0.01 gives a size of 100. The minimum prevents a division by zero.
			targets[i].Node.Rect!.Size = new(2 * (edge.X - worldCentre.X) / Math.Max(0.001f, targets[i].Node.Parent!.Scale.X));
		}
		FollowSwipe(stage);
	}

	// Shots

	/// <summary>Shoots the ball at the target where the player's swipe ends.</summary>
	void FollowSwipe(TargetStage stage)
	{
		// A press that starts on a button belongs to that button. Without this check, one touch
		// could count as both a click and a swipe.
		if (Pointer.Phase == PointerPhase.Began)
			isSwiping = UIPointer.Hovered?.GetAbove<Button>() == null;
		if (Pointer.Phase != PointerPhase.Ended || !isSwiping)
			return;
		isSwiping = false;
		// Measures in target radii, so that large and small targets are equally easy to hit. With
		// a radius of 50 pixels, a swipe that ends 65 pixels away gives 1.3 and hits; 75 pixels
		// give 1.5 and miss.
		float DistanceTo(int target) =>
			stage.GetScreenCircle(target) is var (centre, radius) ? Vector2.Distance(centre, Pointer.Position) / radius : 0;
		if (Enumerable.Range(0, TargetStage.TargetCount).MinBy(DistanceTo) is var nearest && DistanceTo(nearest) < MaxSwipeDistance)
			Shoot(nearest);
	}

	void Shoot(int target)
	{
		// Clicks and swipes both end up here, so this check has to reject targets that are already
		// hit, even if the swipe search picks one.
		if (isBusy || isLeaving || targets[target].isOnclick || Data.ballCount == 0 && ExtraBallIndex < 0)
			return;
		// Golden balls are used first, then extra balls for diamonds. Only an extra ball with a
		// price of 0 continues to the video below.
		if (Data.ballCount > 0 || ExtraPrice > 0)
		{
			if (Data.ballCount == 0 && Me.Diamond < ExtraPrice)
				Win_SkipShop.Open(TextManager.Instance[Texts.NotEnoughDiamonds]);
			else
				ViewStartCourtine(TakeShot(target));
			return;
		}
		// Blocks other shots while the video plays. TakeShot keeps the block after a watched
		// video, and the second callback lifts it if no shot follows.
		SetBusy(true);
		AdsManager.Instance.WatchVideo(VideoPlacement.TargetGame, () => ViewStartCourtine(TakeShot(target)), () => SetBusy(false));
	}

	void SetBusy(bool busy)
	{
		isBusy = busy;
		ShowState();
	}

	IEnumerator TakeShot(int target)
	{
		SetBusy(true);
		// Sends the request before the animation, so that the reply can arrive during the flight
		// and shorten the wait afterwards.
		Game.Instance.SendExternalMsg(new GetGameReward());
		yield return stage!.Shoot(target);
		yield return Wait.Until(() => responses.Count > 0);
		// The response contains no prize if the player couldn't pay for an extra ball. In this case, don't mark the target as hit, so that
		// they can shoot at it again.
		if (responses.Dequeue() is { RewardCount: > 0 } reward)
		{
			targets[target].SetHit();
			targets[target].ShowPrize(reward, won: true);
			if (Node.FindChildRecursive("ResultText") is { } resultText)
			{
				// CollectPrize hasn't added this prize yet, so the count is 0 for the first hit.
				// Hits after the sixth repeat the last message.
				this.ReplaceText("ResultText", TextManager.Instance[praise[Math.Min(prizes.Count, praise.Length - 1)]]);
				CoordinateSysExt.DoPunch(resultText);
			}
			yield return CollectPrize(targets[target].Node, reward);
		}
		SetBusy(false);
		if (targets.TrueForAll(t => t.isOnclick))
			ViewStartCourtine(EndGame(EndDelay));
		else if (Data.ballCount == 0 && Archive.GetGoldenBallGuide() < GoldenBallGuide.DailyTasks)
		{
			Archive.SetGoldenBallGuide(GoldenBallGuide.DailyTasks);
			Tutorial.ShowTip(Texts.LastGoldenBall);
		}
	}

	/// <summary>Moves the prize to the list of rewards.</summary>
	IEnumerator CollectPrize(Node from, GetGameReward reward)
	{
		var look = GiftLook.Of(reward.RewardId, reward.RewardCount);
		// Added before the flight, so that the prize is counted even if there is no reward grid to
		// show it in.
		prizes.Add(new((int)reward.RewardId, reward.RewardCount));
		if (Node.FindChildRecursive("RewardGrid") is not { } rewardGrid)
			yield break;
		var slot = UITools.GetItem(rewardGrid, prizes.Count - 1);
		var icon = Node.Create("Flying", Node);
		icon.MakeRect().Size = new(90);
		var image = icon.Add<Image>();
		(image.Sprite, image.PreserveAspect) = (ResourceManager.Instance.Load<Sprite>(look.ImagePath), true);
		icon.Position = from.Position;
		Tween.MoveWorld(icon, slot.Position, FlyTime).OnDone(icon.Destroy);
		yield return Wait.Seconds(FlyTime);
		GiftHelper.Show(slot, "RewardImage", look.ImagePath);
		slot.ReplaceText("RewardCountText", look.Count);
		if (slot.Get<Text>("RewardCountText") is { } count)
			prizeCounts.Add(count);
		if (reward.IsDouble)
			ShowDoubled(prizes.Count - 1);
	}

	// Doubling the rewards

	void BuyDoubling()
	{
		if (Me.Diamond < DoublePrice)
		{
			Win_SkipShop.Open(TextManager.Instance[Texts.NotEnoughDiamonds]);
			return;
		}
		// Disables the button before the answer arrives, so that the player can't request doubling
		// twice. HandleDoubling enables it again if the purchase fails.
		isDoubled = true;
		ShowState();
		Game.Instance.SendExternalMsg(new DoubleGameRewardMsg());
	}

	void HandleDoubling(bool succeeded)
	{
		isDoubled = succeeded;
		ShowState();
		if (!succeeded)
			return;
		// The latest prize may still be flying to the list of rewards. Mark it as doubled, so that the list shows the doubled amount when
		// the prize arrives.
		lastReward?.IsDouble = true;
		this.ReplaceText("RewardText", TextManager.Instance[Texts.RewardsDoubled]);
		// Only covers prizes that have landed. CollectPrize doubles a flying prize on arrival, so
		// no prize is doubled twice.
		for (var i = 0; i < prizeCounts.Count; i++)
			ShowDoubled(i);
	}

	void ShowDoubled(int index)
	{
		// Adds the prize's amount to itself: 50 becomes 100. Call this only once for each prize.
		prizes[index].Add(prizes[index].number);
		prizeCounts[index].Value = GetValueHelper.Instance.GetValueByK(prizes[index].number);
		CoordinateSysExt.DoPunch(prizeCounts[index].Node);
	}

	// Leaving the game

	/// <summary>Reveals the prizes behind the targets that the player hasn't hit.</summary>
	IEnumerator Leave()
	{
		isLeaving = true;
		ShowState();
		// TurnOver takes whichever reply is next, so none from an earlier shot may remain.
		responses.Clear();
		for (var i = 0; i < targets.Count; i++)
			if (!targets[i].isOnclick)
			{
				// Sends one request for each hidden prize, matching the one reply that each
				// TurnOver removes from the queue.
				Game.Instance.SendExternalMsg(new GetGameReward { ShowReward = true });
				ViewStartCourtine(TurnOver(i));
			}
		yield return Wait.Seconds(LeaveDelay);
		yield return EndGame(0);
	}

	IEnumerator TurnOver(int target)
	{
		targets[target].SetHit();
		yield return stage!.Spin(target, 0.5f, 0.5f);
		yield return Wait.Until(() => responses.Count > 0);
		targets[target].ShowPrize(responses.Dequeue(), won: false);
	}

	IEnumerator EndGame(float delay)
	{
		isLeaving = true;
		ShowState();
		yield return Wait.Seconds(delay);
		if (prizes.Count > 0)
			Win_RewardResult.Open(ShowAwardEnd, prizes);
		else
			ShowAwardEnd();
	}

	/// <summary>
	/// Also serves as the callback of the result window. The view is checked after the wait, so
	/// that a view opened in the meantime isn't replaced.
	/// </summary>
	public void ShowAwardEnd() => MonoHelper.WaitFrame(1, static () =>
	{
		if (ViewManager.Instance.CurrentViewID == ViewID.GameRewardView)
			ViewManager.Instance.SwitchView(ViewID.MainView);
	});

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case GetGameReward reward:
				responses.Enqueue(reward);
				// A reveal reply is only queued for TurnOver. It must not change the ball count,
				// the extra ball or the doubling state.
				if (reward.ShowReward)
					break;
				lastReward = reward;
				// Once the rewards are doubled, a later reply can't reset this.
				isDoubled |= reward.IsDouble;
				Events.TargetRewardReceived(reward.RewardId, reward.RewardCount);
				if (ExtraBallIndex >= 0 && ExtraPrice == 0)
					Events.VideoOffered(VideoPlacement.TargetGame);
				Data.SetBallCount(reward.RemianGdCount);
				this.ReplaceText("BallCountText", Data.ballCount.ToString(CultureInfo.CurrentCulture));
				break;
			case DoubleGameRewardMsg answer:
				HandleDoubling(answer.Succeeded);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyPlayerDateChanged }:
				ShowPrice();
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		Game.Instance.SendExternalMsg(new SendGameRewardMail());
		Game.Instance.SendExternalMsg(new LeagueGroupChangedMsg());
		stage?.Close();
		// Stops OnRenderUpdate from using the closed stage.
		stage = null;
		// Shows the player models again that OnOpen has hidden.
		if (myPlayer?.GetModel() is { } model)
			model.Active = true;
		if (oppPlayer != null)
			oppPlayer.Node.Active = true;
	}
}
