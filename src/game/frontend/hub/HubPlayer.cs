/*
 * Sets up the 3D scene of the hub and plays the character's return into it. OnOpen places the bag,
 * the character, the keeper and the goal, but starts no return animation; that waits for
 * MsgViewSwitched, when the previous view decides what to play. Result animations end through
 * playerAniTimer, the kick-out through its clip's callback, and both paths bring back the idle
 * clip and put the ball in its place. OnClose stops the timer and takes the ball off the character
 * again.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Places the player's character in the hub and animates their return from a match.</summary>
public sealed class HubPlayer : HubPart
{
	/// <summary>
	/// The offset of the sports bag from its marker in the scene, so that the buttons at the bottom of the screen don't cover the bag.
	/// </summary>
	static readonly Vector3 bagOffset = new(-0.45f, 0, 3);

	static readonly Vector3 hiddenPosition = new(0, 0, -9999);

	/// <summary>
	/// Ends the current result animation. PlayAni cancels the old timer before it registers a new
	/// one, so that an earlier OnEnd can't cut off a later animation.
	/// </summary>
	Timer? playerAniTimer;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetNeedUpdatePlayerAnimation(true);
		ViewStartCourtine(SetCameraDefault());
		myPlayer?.SetTransparent(1);
		oppPlayer?.SetTransparent(1);
		InitModelPos();
		// After PlayerShowView the ball stays where it is, because PlayKickOut is about to attach
		// it to the character. An opening with the reason FromMatch resets it anyway.
		if (ViewManager.Instance.PreViewId != ViewID.PlayerShowView || paras.Get<VC_MainMenu.OpenReason>(0) == VC_MainMenu.OpenReason.FromMatch)
			ResetBallPosition();
	}

	public override void OnClose()
	{
		base.OnClose();
		playerAniTimer?.Cancel();
		// An animation may have left the ball attached to the character. PlaceBall detaches it
		// too, but returns early if the anchor is missing.
		ball?.Node.SetParent(null);
		ResetBallPosition();
		SetNeedUpdatePlayerAnimation(false);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.MsgViewSwitched)
			PlayPlayerBackAnimal();
	}

	static void SetNeedUpdatePlayerAnimation(bool need)
	{
		AnimationManager.Instance.SetUpdateMyAnimation(need);
		AnimationManager.Instance.SetUpdateOppAnimation(false);
	}

	void InitModelPos()
	{
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_SportsBag) is { } bag && HubBag.Root is { } bagRoot)
			bagRoot.Position = bag.Position + bagOffset;
		MenuPlayer.PlaceAndTurn(MenuPlayer.HubAngle);
		if (oppPlayer != null)
		{
			oppPlayer.SetKeeper(true);
			oppPlayer.DummyType = Dummys.DummyType.DummyGK;
			oppPlayer.ResetPosAndRotation();
			oppPlayer.ResetModel();
			// Move the keeper off screen, because there is no opponent in the hub.
			oppPlayer.SetPosition(hiddenPosition);
		}
		goal?.SetTransparent(1);
		goal?.ShowNetBack();
	}

	void PlayPlayerBackAnimal()
	{
		switch (ViewManager.Instance.PreViewId)
		{
			case ViewID.PlayerShowView: PlayKickOut(); break;
			// An enabled streak that isn't complete skips the random draw and shows the match
			// result. Otherwise the draw decides, and a number below 50 falls through to the
			// second ResultView case.
			case ViewID.ResultView
				when ActivityManager.Instance is { enableWinningStreak: true, IsStreakComplete: false } || Chance.Visual.Next(1, 100) >= 50:
				PlayMatchResultAni();
				break;
			case ViewID.ResultView: PlayTacklingAni(); break;
			default: MenuPlayer.PlayIdle(); break;
		}
	}

	void PlayKickOut()
	{
		MenuPlayer.AttachBall();
		if (ball != null)
			ball.Node.LocalEuler = new(90, 0, 0);
		myPlayer?.SetAnimationClip(AnimationId.BallKickOut, true, 0.9f, _ => MonoHelper.StartRoutine(OnKickedOut()), true);
	}

	IEnumerator OnKickedOut()
	{
		yield return null;
		myPlayer?.CrossFaceClip(MenuPlayer.IdleClip, 0.15f);
		ResetBallPosition();
	}

	void PlayMatchResultAni() => PlayAni(Game.Instance.WinGame
		? Chance.Visual.Next(2) == 0 ? AnimationId.win_new_1 : AnimationId.win_new_2
		: Chance.Visual.Next(2) == 0 ? AnimationId.fail_walk_1 : AnimationId.fail_walk_2);

	/// <summary>
	/// The number completes the name of an enum member, so 4 gives PlayerReturns4, for which
	/// PlayAni also attaches the ball. Enum.Parse throws if a name doesn't exist, so keep the range
	/// and the members in step.
	/// </summary>
	void PlayTacklingAni() => PlayAni(Enum.Parse<AnimationId>("PlayerReturns" + Chance.Visual.Next(1, 5)));

	void PlayAni(AnimationId animation)
	{
		if (myPlayer == null)
			return;
		myPlayer.SetAnimationClip(animation);
		if (animation == AnimationId.PlayerReturns4)
			MenuPlayer.AttachBall();
		playerAniTimer?.Cancel();
		playerAniTimer = Timer.Register(AnimationManager.Instance.GetClipLength(myPlayer.Animator, animation), OnEnd);
	}

	void OnEnd()
	{
		SetPlayerIdle();
		ball?.Node.SetParent(null);
		ResetBallPosition();
	}

	void SetPlayerIdle() => myPlayer?.SetAnimationClip(MenuPlayer.IdleClip);

	void ResetBallPosition()
	{
		ball?.ResetBallState();
		MenuPlayer.PlaceBall();
	}

	internal static void PlayCamera(string state)
	{
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera)?.Get<Animator>() is not { } animator)
			return;
		animator.Speed = 1;
		animator.Play(state);
	}

	static IEnumerator SetCameraDefault()
	{
		yield return Wait.Seconds(1.5f);
		// The profile may have been opened during the wait. Fading to the default state would then
		// undo the camera move that PlayCamera started.
		if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_PlayerInfoView))
			CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera)?.Get<Animator>()?.CrossFade("Default", 0.1f);
	}
}
