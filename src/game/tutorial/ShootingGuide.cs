using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A practice with the ball: words, then a hand that draws the swipe until the player draws it himself. Others shoot nothing.</summary>
public abstract class ShootingGuide : ViewOperateGuidBase
{
	/// <summary>Seconds in which he sees the pitch before somebody speaks.</summary>
	const float FirstLook = 0.6f;

	VC_Shooting7 shoot = null!;
	SwipeHint hint = null!;

	protected abstract void Explain();

	/// <summary>Whether the swipe is what this practice asks for.</summary>
	public virtual bool PreProcessGesture(List<TouchRecord> touches) => true;

	/// <summary>May change how the ball will fly.</summary>
	protected virtual void OnShooted(SShootingParams shot) { }

	protected override void TakeOver()
	{
		shoot = GetComponetInView<VC_Shooting7>()!;
		hint = Node.GetBelow<SwipeHint>()!;
		hint.Node.Active = false;
		shoot.NeedCountDown = GetShooter().haveOperateChance = false;
		shoot.PreProcessGesture = PreProcessGesture;
		ball!.shooted += OnShooted;
		if (Win_FAQ.isFAQ)
			ViewManager.Instance.ShowWidget(WidgetID.GW_QuitGuid);
		ViewStartCourtine(Begin());
	}

	IEnumerator Begin()
	{
		yield return Wait.Seconds(FirstLook);
		Explain();
	}

	/// <summary>Now it is his turn.</summary>
	protected void HintSlide()
	{
		if (startGuide)
			hint.Node.Active = GetShooter().haveOperateChance = true;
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
