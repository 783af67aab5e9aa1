using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Teaches the player to save a ball. The ball stops in the air until the player has swiped to the point where it will arrive.
/// </summary>
public abstract class GuidedSave : KeepingGuide
{
	/// <summary>
	/// The time after the shot at which this exercise freezes the ball in mid-air, in milliseconds. It continues once the player has swiped,
	/// and the keeper still needs enough time to reach it.
	/// </summary>
	const uint FreezeDelay = 600;

	/// <summary>How far from the marked point a swipe can end, in pixels, if the window is 720 pixels high.</summary>
	const float MaxDistance = 80;

	const float ReferenceHeight = 720;

	/// <summary>After this many inaccurate swipes, any swipe is accepted, so that no player gets stuck.</summary>
	const int MaxInaccurateSwipes = 3;

	/// <summary>How long the ring takes to shrink to the marked point, in seconds.</summary>
	const float RingTime = 2;

	VC_Keeping keeping = null!;
	SwipeHint hint = null!;
	Vector3 ballWillHitPos;
	bool guideKeep, haveOver, slide;
	int inaccurateSwipes;

	/// <summary>The side on which the ball arrives: 1 is the keeper's right, -1 is the left.</summary>
	protected virtual int Side => 1;

	static Camera KeeperCamera => CameraManager.Instance!.KeeperCamera!;

	float[] Direction => [0.9439862f, Side * 0.12170888f, 0.30671975f];

	SShootingParams ExerciseShot => new() { Speed = 1.2385057f, Direction = { Direction } };

	protected override void StartExercise()
	{
		base.StartExercise();
		(guideKeep, haveOver, slide) = (false, false, false);
		inaccurateSwipes = 0;
		keeping = GetComponetInView<VC_Keeping>()!;
		keeping.RenderUpdateToggle = false;
		ballWillHitPos = CoordinateSysExt.ToEngineVector3(AITool.GetBallHitPos(new() { BallParams = ExerciseShot }));
		hint = Node.GetBelow<SwipeHint>()!;
		hint.Target = ballWillHitPos;
		hint.Node.Active = false;
		Explain();
	}

	protected virtual void Explain() => Tutorial.Say(Texts.HowToSave, static () => IsPaused = false);

	protected override void OnShooted(SShootingParams shot)
	{
		SetShot(shot, ExerciseShot.Speed, Direction);
		KeeperClickControl.FadeDarkToLight(MarkedScreenPosition, RingTime);
		KeeperClickControl.Pin(KeeperCamera, ballWillHitPos);
	}

	static Vector2 ToScreen(Vector3 position) =>
		KeeperCamera.WorldToScreen(position) is var screenPoint ? new(screenPoint.X, screenPoint.Y) : default;

	Vector2 MarkedScreenPosition => ToScreen(ballWillHitPos);

	bool IsAtMark => Vector2.Distance(Pointer.Position, MarkedScreenPosition) < MaxDistance * Screen.Height / ReferenceHeight;

	public override void OnFixedUpdate()
	{
		if (!startGuide || guideKeep || ball!.LastShootTime is not { } shotTime
			|| FrameManager.Instance.GetFrameTime() < shotTime + FreezeDelay)
			return;
		guideKeep = IsPaused = true;
		AskForSwipe(Texts.SwipeToMarkNow);
	}

	/// <summary>Shows an instruction without a "Next" button, because the player continues with a swipe.</summary>
	void AskForSwipe(string textId)
	{
		Tutorial.ShowTip(textId);
		slide = false;
		hint.Node.Active = true;
	}

	protected override void OnUpdate()
	{
		base.OnUpdate();
		if (!startGuide || !guideKeep || haveOver || ViewManager.Instance.GetTopWindow() is { EnabledBlock: true })
			return;
		if (Pointer.Phase == PointerPhase.Began)
			slide = true;
		hint.Node.Active = !slide;
		if (!slide || Pointer.Phase != PointerPhase.Ended)
			return;
		slide = false;
		if (IsAtMark || ++inaccurateSwipes > MaxInaccurateSwipes)
			Dive();
		else
			AskForSwipe(Texts.SwipeToMarkAgain);
	}

	void Dive()
	{
		haveOver = keeping.RenderUpdateToggle = true;
		hint.Node.Active = false;
		IsPaused = false;
		// Let the keeper dive to the ball, even if the swipe was inaccurate.
		SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		GetKeeper().GetDiveParams(CoordinateSysExt.ToMyVector3(ballWillHitPos), dive, out _);
		GetKeeper().DiveByParas(dive);
		KeeperClickControl.FadeDarkStateAlpha(0.5f, 0.3f, KeeperClickControl.Hide);
	}

	protected override void EndExercise()
	{
		base.EndExercise();
		if (keeping.Live() != null)
			keeping.RenderUpdateToggle = true;
	}
}
