using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for exercises in which the player shoots. Shows a text, then a hand that demonstrates the swipe. Wrong swipes aren't
/// accepted.
/// </summary>
public abstract class ShootingGuide : ViewOperateGuidBase
{
	/// <summary>
	/// The time between the start of the exercise and its first instruction, in seconds. The player can look at the pitch first.
	/// </summary>
	const float TextDelay = 0.6f;

	/// <summary>How steeply a swipe must rise for a shot over the keeper, in degrees.</summary>
	const float MinDipAngle = 60;

	/// <summary>After this many wrong swipes, any swipe is accepted, so that no player gets stuck.</summary>
	const int MaxWrongSwipes = 3;

	VC_Shooting7 shoot = null!;
	SwipeHint hint = null!;
	int wrongSwipes;

	protected abstract void Explain();

	/// <summary>The ID of the text that is shown after a wrong swipe.</summary>
	protected virtual string HowToShoot => Texts.HowToShoot;

	/// <summary>Whether the player has made the swipe that this exercise asks for.</summary>
	public virtual bool PreProcessGesture(List<TouchRecord> touches) => true;

	/// <summary>Returns the ID of the hint that the player sees after a wrong swipe.</summary>
	protected virtual string GetCorrectionText(List<TouchRecord> touches) => HowToShoot;

	/// <summary>
	/// Returns the ID of the hint for a player who has failed to curl the ball. If the swipe curved to the correct side, the hint only asks
	/// for a wider curve.
	/// </summary>
	protected string GetCurlCorrectionText(List<TouchRecord> touches)
	{
		TouchRecord from = touches[0], to = touches[^1];
		var (maxRight, maxLeft) = (0f, 0f);
		foreach (var touch in touches)
		{
			var straightX = from.posX + (to.posX - from.posX) * (float)(touch.time - from.time) / Math.Max(1, to.time - from.time);
			(maxRight, maxLeft) = (Math.Max(maxRight, touch.posX - straightX), Math.Max(maxLeft, straightX - touch.posX));
		}
		return maxRight > maxLeft ? "TXT_Guide_WiderCurl" : HowToShoot;
	}

	/// <summary>Override this to change the player's shot, so that the ball flies as the exercise requires.</summary>
	protected virtual void OnShooted(SShootingParams shot) { }

	/// <summary>
	/// Whether the swipe goes steeply up and then down again, so that the ball flies over the keeper and drops into the goal.
	/// </summary>
	protected bool IsDip(List<TouchRecord> touches)
	{
		TouchRecord start = new(), top = new(), end = new();
		bool startsDownwards = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref startsDownwards, ref isArc, start, top, end)
			&& top.posY < start.posY && top.posY < end.posY && start.posX <= end.posX
			&& MathF.Atan2(start.posY - top.posY, Math.Abs(top.posX - start.posX)) * 180 / MathF.PI > MinDipAngle;
	}

	protected static void ApplyDip(SShootingParams shot)
	{
		SetShot(shot, 1, [0.6184623f, -0.110412166f, 0.651413f]);
		shot.RotSpeed = 0.625f;
	}

	/// <summary>
	/// Whether the swipe curves to the right and then back to the left. A swipe that ends downwards doesn't count, because the ball would drop
	/// instead of curling.
	/// </summary>
	protected bool IsCurl(List<TouchRecord> touches)
	{
		TouchRecord start = new(), bend = new(), end = new();
		bool startsDownwards = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref startsDownwards, ref isArc, start, bend, end) && isArc && end.posX < bend.posX
			&& SwipeShot.Of(start, bend, end, touches.MinBy(static t => t.posY)!, isArc, ball.GetPosition()) is { Curl: not 0 };
	}

	protected static void ApplyCurl(SShootingParams shot)
	{
		SetShot(shot, 1, [0.9230557f, -0.5f, 0.5170658f]);
		shot.RotSpeed = -483.8047f;
	}

	protected override void StartExercise()
	{
		shoot = GetComponetInView<VC_Shooting7>()!;
		hint = Node.GetBelow<SwipeHint>()!;
		hint.Node.Active = false;
		shoot.NeedCountDown = false;
		GetShooter().SetCanOperate(false);
		wrongSwipes = 0;
		shoot.PreProcessGesture = touches =>
		{
			var isAccepted = PreProcessGesture(touches) || ++wrongSwipes > MaxWrongSwipes;
			if (!isAccepted)
				shoot.HowToShoot = GetCorrectionText(touches);
			return isAccepted;
		};
		shoot.HowToShoot = HowToShoot;
		ball!.shooted += OnShooted;
		if (Tutorial.CanLeave)
			ViewManager.Instance.ShowWidget(WidgetID.GW_QuitGuid);
		ViewStartCourtine(ExplainAfterDelay());
	}

	IEnumerator ExplainAfterDelay()
	{
		yield return Wait.Seconds(TextDelay);
		Explain();
	}

	/// <summary>Lets the player shoot and demonstrates the swipe.</summary>
	protected void HintSlide()
	{
		if (!startGuide)
			return;
		GetShooter().SetCanOperate(true);
		hint.Node.Active = true;
	}

	// Hide the demonstration as soon as the player starts to swipe, and show it again if the swipe was invalid.
	protected override void OnLateUpdate()
	{
		if (startGuide)
			hint.Node.Active = GetShooter().haveOperateChance && !shoot.IsStartTouch();
	}

	protected override void EndExercise()
	{
		ball!.shooted -= OnShooted;
		if (shoot.Live() != null)
			shoot.PreProcessGesture = null;
	}
}
