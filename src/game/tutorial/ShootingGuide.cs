using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A practice with the ball: words, then a hand that draws the swipe until the player draws it himself. Others shoot nothing.</summary>
public abstract class ShootingGuide : ViewOperateGuidBase
{
	/// <summary>Seconds in which he sees the pitch before somebody speaks.</summary>
	const float TextDelay = 0.6f;

	/// <summary>Degrees that a swipe for a dipping shot rises at least.</summary>
	const float MinDipAngle = 60;

	/// <summary>Swipes of another kind after which any will do: nobody stays behind for want of a steady hand.</summary>
	const int MaxWrongSwipes = 3;

	VC_Shooting7 shoot = null!;
	SwipeHint hint = null!;
	int wrongSwipes;

	protected abstract void Explain();

	/// <summary>What he is told after a swipe that was not asked for.</summary>
	protected virtual string HowToShoot => Texts.HowToShoot;

	/// <summary>Whether the swipe is what this practice asks for.</summary>
	public virtual bool PreProcessGesture(List<TouchRecord> touches) => true;

	/// <summary>What he is told then.</summary>
	protected virtual string GetCorrection(List<TouchRecord> touches) => HowToShoot;

	/// <summary>Who has swung out to the right side, but too little, need not hear once more where to.</summary>
	protected string GetCurlCorrection(List<TouchRecord> touches)
	{
		TouchRecord from = touches[0], to = touches[^1];
		var (right, left) = (0f, 0f);
		foreach (var touch in touches)
		{
			var straight = from.posX + (to.posX - from.posX) * (float)(touch.time - from.time) / Math.Max(1, to.time - from.time);
			(right, left) = (Math.Max(right, touch.posX - straight), Math.Max(left, straight - touch.posX));
		}
		return right > left ? "TXT_Guide_WiderCurl" : HowToShoot;
	}

	/// <summary>May change how the ball will fly.</summary>
	protected virtual void OnShooted(SShootingParams shot) { }

	/// <summary>Up, over and a little down again.</summary>
	protected bool IsDip(List<TouchRecord> touches)
	{
		TouchRecord start = new(), top = new(), end = new();
		bool isSpoon = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref isSpoon, ref isArc, start, top, end)
			&& top.posY < start.posY && top.posY < end.posY && start.posX <= end.posX
			&& MathF.Atan2(start.posY - top.posY, Math.Abs(top.posX - start.posX)) * 180 / MathF.PI > MinDipAngle;
	}

	protected static void Dip(SShootingParams shot)
	{
		Set(shot, 1, [0.6184623f, -0.110412166f, 0.651413f]);
		shot.RotSpeed = 0.625f;
	}

	/// <summary>Out to the right and back. A hook to the left looks like it, but gives the ball no curl.</summary>
	protected bool IsCurl(List<TouchRecord> touches)
	{
		TouchRecord start = new(), bend = new(), end = new();
		bool isSpoon = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref isSpoon, ref isArc, start, bend, end) && isArc && end.posX < bend.posX
			&& SwipeShot.Of(start, bend, end, touches.MinBy(static t => t.posY)!, isArc, ball.GetPosition()) is { Curl: not 0 };
	}

	protected static void Curl(SShootingParams shot)
	{
		Set(shot, 1, [0.9230557f, -0.5f, 0.5170658f]);
		shot.RotSpeed = -483.8047f;
	}

	protected override void TakeOver()
	{
		shoot = GetComponetInView<VC_Shooting7>()!;
		hint = Node.GetBelow<SwipeHint>()!;
		hint.Node.Active = false;
		shoot.NeedCountDown = false;
		GetShooter().SetOperateChance(false);
		wrongSwipes = 0;
		shoot.PreProcessGesture = touches =>
		{
			var taken = PreProcessGesture(touches) || ++wrongSwipes > MaxWrongSwipes;
			if (!taken)
				shoot.HowToShoot = GetCorrection(touches);
			return taken;
		};
		shoot.HowToShoot = HowToShoot;
		ball!.shooted += OnShooted;
		if (Lesson.CanLeave)
			ViewManager.Instance.ShowWidget(WidgetID.GW_QuitGuid);
		ViewStartCourtine(Begin());
	}

	IEnumerator Begin()
	{
		yield return Wait.Seconds(TextDelay);
		Explain();
	}

	/// <summary>Now it is his turn.</summary>
	protected void HintSlide()
	{
		if (!startGuide)
			return;
		GetShooter().SetOperateChance(true);
		hint.Node.Active = true;
	}

	// The hand makes room in the frame in which he begins, and is back at once when his swipe was none.
	protected override void OnLateUpdate()
	{
		if (startGuide)
			hint.Node.Active = GetShooter().haveOperateChance && !shoot.IsStartTouch();
	}

	protected override void Leave()
	{
		ball!.shooted -= OnShooted;
		if (shoot.Live() != null)
			shoot.PreProcessGesture = null;
	}
}
