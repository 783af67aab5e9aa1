/*
 * Takes the shooter from ready, optionally through waiting, to the kick, and shows what the ball
 * hits. ShooterWaitMsg starts the waiting; the kick has no message of its own, because
 * OnFixedUpdate polls the ball for shooting parameters. Collision and goal messages only trigger
 * effects, sounds and vibration.
 */
using System.Numerics;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The shooter's states during a round. The run-up starts as soon as the shot's parameters are known.</summary>
public sealed class PS_Shooting : PlayerState
{
	static readonly List<PlayerStateEnum> subStates = [PlayerStateEnum.PST_ST_Ready, PlayerStateEnum.PST_ST_WaitCmd, PlayerStateEnum.PST_ST_Shoot];

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_Shooting;

	public override List<PlayerStateEnum> GetSubStates() => subStates;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		RequestSubstate(PlayerStateEnum.PST_ST_Ready, null);
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		// Leaving PST_ST_Shoot out of this check keeps the kick from restarting in each update
		// while the ball still has its parameters. Without a ball, the comparison with true fails.
		if (currentSubState?.GetPlayerStateEnum() is PlayerStateEnum.PST_ST_Ready or PlayerStateEnum.PST_ST_WaitCmd
			&& Ball?.HasShootingParams() == true)
			RequestSubstate(PlayerStateEnum.PST_ST_Shoot, new StateMachieParas().Set("replay", false));
	}

	public override void OnMessage(IMessage message)
	{
		// The active sub-state gets the message first, before this state may replace it below.
		base.OnMessage(message);
		switch (message)
		{
			case BallCollideInsideMsg hit:
				ShowContact(hit.Who, ToScenePosition(hit.HitPoint));
				break;
			case BallCollideEdgeMsg hit:
				ShowContact(hit.Who, ToScenePosition(hit.HitPoint));
				break;
			case BallGoalMsg goal:
				Effects.Instance.Play(EffectID.Wave, ToScenePosition(goal.HitPoint));
				break;
			case ShooterWaitMsg:
				RequestSubstate(PlayerStateEnum.PST_ST_WaitCmd, null);
				break;
		}
	}

	/// <summary>
	/// An incomplete point gives the scene's origin instead of an index error.
	/// </summary>
	static Vector3 ToScenePosition(IList<float> point) =>
		point.Count < 3 ? Vector3.Zero : CoordinateSysExt.ToEngineVector3(new(point[0], point[1], point[2]));

	static void ShowContact(Etype entityType, Vector3 position)
	{
		const float Size = 0.5f;
		if (entityType is Etype.MyPlayer or Etype.OppPlayer or Etype.PlayerWall or >= Etype.PlayerWall1 and <= Etype.PlayerWall5)
			Effects.Instance.Play(EffectID.CollidePlayer, position, Size);
		// In a replay, obstacles cause neither sound nor vibration, but the goal frame still does.
		// Live, PlayerWall gives the contact effect and the sound, whereas Streaker1 gives only
		// the sound.
		var isObstacle = !FrameManager.Instance.Replaying && entityType is Etype.PlayerWall or >= Etype.Streaker1 and <= Etype.Streaker5;
		if (entityType == Etype.Goal)
		{
			Effects.Instance.Play(EffectID.CollideGoalEdge, position, Size);
			SoundsManger.Instance.Play(SoundID.Ball_Hit_Bar);
		}
		else if (isObstacle)
			SoundsManger.Instance.Play(SoundID.Gk_Save_Ball1);
		if ((entityType == Etype.Goal || isObstacle) && ZT4.Client.Player.GetMyPlayer()?.IsShooter == true)
			ViewManager.Instance.Vibrate();
	}
}
