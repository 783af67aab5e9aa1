/*
 * Runs dive practice with the local player as keeper. OnOpen assigns the roles, sets up the
 * cameras and places the ball at the first spot. FollowPointer then collects a swipe, and its
 * release makes the keeper dive. R sets up the same spot again; P moves to the next spot and
 * repeats the last swipe. OnFixedUpdate advances both players and the keeper's state machine,
 * which OnClose stops.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>A test view in which the local player practises dives as the keeper.</summary>
public sealed class LocalLoopKeeping : VC_Fight
{
	const int SpotCount = 5;

	/// <summary>
	/// Screen positions of the latest swipe. They stay after the release, because P dives with them
	/// again.
	/// </summary>
	readonly List<Vector2> gesture = [];
	SwipeTrail? trail;
	Player keeper = null!, shooter = null!;
	bool isSwiping;
	int spotIndex;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_GOALKEEPING);
		FrameManager.Instance.Reset();
		(keeper, shooter) = (myPlayer!, oppPlayer!);
		// The previous opponent may have been a robot. Remove its profile, so that the computer doesn't control the shooter.
		shooter.Profile.BasicData = null;
		trail = Node.GetBelow<SwipeTrail>();
		Player.AssignRoles(shooter, keeper);
		shooter.DummyType = Dummys.DummyType.DummyShoot1;
		keeper.DummyType = Dummys.DummyType.DummyGK;
		goal!.SetTransparent(0);
		goal.HideNetBack();
		CameraManager.Instance!.ResetCameraState(CameraType.KeeperCamera);
		CameraManager.Instance.SwitchCamera(CameraType.KeeperCamera, CameraType.UICamera);
		spotIndex = 0;
		Place(Dummys.DummyType.DummyBall1);
	}

	/// <summary>
	/// Starts a new attempt: puts the ball at the given spot, resets both players and lets the
	/// keeper act again.
	/// </summary>
	void Place(Dummys.DummyType ballPosition)
	{
		ball!.DummyType = ballPosition;
		ball.ResetPosAndState(false);
		ball.LastShootTime = FrameManager.Instance.GetFrameTime();
		shooter.ResetShooter();
		keeper.ResetKeeper();
		keeper.SetCanOperate(true);
		keeper.StateMachine.StartPlayerStateMachine();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		FollowPointer();
		if (DeveloperTools.WasPressed("R"))
			Place(ball!.DummyType);
		if (!DeveloperTools.WasPressed("P"))
			return;
		// The index counts from 0 but the names count from 1. From 4, (4 + 1) % 5 gives 0, which
		// is DummyBall1.
		spotIndex = (spotIndex + 1) % SpotCount;
		Place(Enum.Parse<Dummys.DummyType>($"DummyBall{spotIndex + 1}"));
		keeper.DiveByTouch(gesture);
	}

	void FollowPointer()
	{
		if (Pointer.Phase == PointerPhase.Began)
		{
			// A press on the UI isn't a swipe, so it leaves the previous gesture intact.
			isSwiping = UIPointer.Hit(Pointer.Position) == null;
			if (!isSwiping)
				return;
			gesture.Clear();
			trail?.Clear();
		}
		if (!isSwiping || Pointer.Phase == PointerPhase.None)
			return;
		gesture.Add(Pointer.Position);
		trail?.Add(Canvas.Main!.ScreenToWorld(Pointer.Position));
		// The release position has already been added, so the dive uses the whole swipe.
		if (Pointer.Phase != PointerPhase.Ended)
			return;
		isSwiping = false;
		trail?.Clear();
		// The shot counts as taken at the moment of release, not when the ball was placed.
		ball!.LastShootTime = FrameManager.Instance.GetFrameTime();
		keeper.DiveByTouch(gesture);
	}

	public override void OnFixedUpdate()
	{
		keeper.OnFixedUpdate();
		keeper.StateMachine.OnFixedUpdate();
		shooter.OnFixedUpdate();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// Ignores dives that arrive when the keeper has no chance to act.
		if (message is SyncGKeepingCmdMsg dive && keeper.haveOperateChance)
			keeper.DiveByParas(dive.KeepParams);
	}

	public override void OnClose()
	{
		base.OnClose();
		keeper.StateMachine.Stop();
	}
}
