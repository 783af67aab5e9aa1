/*
 * Turns match messages into camera state. ReciveMessage sets FollowBall, stopMoveKeeprCamera and
 * ShooterCameraFreedom, which the movement methods called from OnRenderUpdate read in each frame.
 * In a normal shooting round, the run-up puts the camera in its start pose, the shot makes it
 * follow the ball, and the round animation ends that. A replay plays an animation on the same
 * camera instead.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Switches and moves the cameras in response to match messages.
partial class CameraManager
{
	const string FadeIn = "ShootCameraFadeIn";

	int lastRelayNum = -1;

	public void ReciveMessage(IMessage message)
	{
		var game = Game.Instance;
		var isShooter = game.GameMode == E_GAME_MODE.EGM_SHOOTING;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgShooterStartRun:
				if (((ClientInnerMsg)message).Get<bool>("replay"))
					PlayReplayMove();
				else if (game.GameType != GAME_TYPE.GAME_PVE)
					StartFromFadeInEnd();
				break;
			case OPCODE_GAME.MsgBallShooted:
				if (game.GameType == GAME_TYPE.GAME_PVE && PVEServer.Instance.CurrLevelInfo is { IsSeries: true, mode: PveMode.Shooting })
					break;
				if (isShooter)
				{
					FollowBall = true;
					// Measured at the kick, because MoveShootCamera keeps this offset to the ball
					// from here on.
					SetInitialOffset();
				}
				else
					stopMoveKeeprCamera = false;
				break;
			case OPCODE_GAME.MsgBallCloseToGoal:
				stopMoveKeeprCamera = true;
				break;
			case OPCODE_GAME.MsgPlayRoundAnimation:
				stopMoveKeeprCamera = true;
				SwitchOff(KeeperCameraAnimator);
				FollowBall = false;
				break;
			case OPCODE_GAME.MsgShootReplay:
				ShooterCameraFreedom = !((ClientInnerMsg)message).Get<bool>("replay");
				break;
			case OPCODE_GAME.MsgViewSwitched:
				SwitchMenuCamera(ViewManager.Instance.CurrentViewID);
				break;
			case OPCODE_GAME.MsgLocalGetGoalResult:
				if (!isShooter && Ball.GetBall() is { BallResult: BallResult.Goal } ball && Ball.SpeedToKmh(ball.Speed.Length()) > 80)
					ShakeKeeperCamera();
				break;
			// -1 marks both offsets as unmeasured, so that MoveShootCamera takes the camera's
			// height above the ball afresh in the new round.
			case OPCODE_GAME.OpStartShooting:
				(lastScreenOffsetY, ballCameraExtraOffsetY, FollowBall) = (-1, -1, false);
				break;
			case OPCODE_GAME.OpStartGoalkeeping:
				SwitchOff(KeeperCameraAnimator);
				break;
		}
	}

	static void SwitchOff(Animator? animator)
	{
		if (animator != null)
			animator.Enabled = false;
	}

	/// <summary>
	/// Plays a random camera animation for a replay, usually a different one from last time. The third one isn't suitable for distant kick
	/// spots, so another one replaces it.
	/// </summary>
	void PlayReplayMove()
	{
		FollowBall = false;
		ResetCameraState(CameraType.ShootCamera);
		int number;
		do
			number = Chance.Visual.Next(1, 5);
		while (number == lastRelayNum);
		if (Game.Instance.BallPosIndex > 5 && number == 3)
			number = 0;
		// Stores the replacement, not the draw: at spot 7, drawing 3 twice in a row plays
		// LgReplay0 twice.
		lastRelayNum = number;
		if (ShooterCameraAnimator is not { } animator)
			return;
		animator.Enabled = true;
		animator.Play($"LgReplay{number}");
		animator.Update(0);
	}

	void StartFromFadeInEnd()
	{
		ResetCameraState(CameraType.ShootCamera);
		if (ShooterCameraAnimator is { } animator)
		{
			// Starts at the clip's end (1), and Update(0) applies that pose at once. This must
			// precede ShooterCameraFreedom, whose setter disables the animator and measures the
			// ball offset from the pose.
			animator.Play(FadeIn, 1);
			animator.Update(0);
		}
		ShooterCameraFreedom = true;
	}

	void SwitchMenuCamera(string view)
	{
		if (view == "GameCore/GameSelectView")
			OpenCamera(CameraType.Back3DCamera);
	}

	void ShakeKeeperCamera()
	{
		if (KeeperCamera?.Node.Parent is not { } mount)
			return;
		// Shakes the parent, because MoveKeeperCamera writes the camera's own position.
		var animator = CameraMoves.AddShake(mount);
		animator.Enabled = true;
		animator.Play(CameraMoves.Shake);
	}
}
