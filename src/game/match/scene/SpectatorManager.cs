using System.Collections;
using System.Numerics;
using System.Text.Json;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Controls the spectators: their number, their seats and how they react to the local player's goals and saves.</summary>
public sealed partial class SpectatorManager : Singleton<SpectatorManager>, IGameMessageReceiver
{
	/// <summary>The approximate duration of an animation frame, in seconds.</summary>
	const float SecondsPerFrame = 0.033f;

	/// <summary>The fraction of the spectators who stand before a shot.</summary>
	const float StandingBeforeShot = 0.12f;

	/// <summary>The fraction of the spectators who stand after the local player has scored or saved a shot.</summary>
	const float StandingAfterSuccess = 0.6f;

	/// <summary>How long the spectators take to sit down, in seconds.</summary>
	const float SitDownTime = 0.6f;

	/// <summary>How long the spectators take to jump up, in seconds.</summary>
	const float JumpUpTime = 0.35f;

	readonly List<Vector3> seats = [];
	readonly Routine?[] cheers = new Routine?[Crowd.Groups.Length];
	Tween? standTween;
	int seatGroup;
	bool enabled = true, drawSpectators = true;

	/// <summary>The percentage of empty seats.</summary>
	public int disableChance
	{
		get => (int)(Crowd.EmptySeatShare * 100);
		set => Crowd.EmptySeatShare = value / 100f;
	}

	public override void Init()
	{
		disableChance = GetDisableChance();
		for (var group = 0; group < Crowd.Groups.Length; group++)
			Crowd.Groups[group] = CrowdAnimation.Sit with { SecondsPerImage = SecondsPerFrame - 0.004f + Chance.Visual.NextSingle() * 0.01f };
		UpdateVisibility();
	}

	/// <summary>Returns the percentage of seats that stay empty. Slow machines show fewer spectators.</summary>
	public static int GetDisableChance() => (Application.HardwareQuality(), Application.GetGraphicsQuality()) switch
	{
		(HardwareQuality.Low, >= 1 and <= 3 and var quality) => 80 - 10 * quality,
		(HardwareQuality.Middle, >= 1 and <= 3 and var quality) => 60 - 15 * quality,
		_ => 0,
	};

	/// <summary>The positions of all seats in the current stadium, in world coordinates.</summary>
	public IReadOnlyList<Vector3> SpectatorPos
	{
		get
		{
			var group = GameSceneManager.GetDummy(Constants.ArtSceneName);
			if (group != seatGroup)
				ReadSeats(group);
			return seats;
		}
	}

	void ReadSeats(int group)
	{
		seatGroup = group;
		seats.Clear();
		var numbers = JsonSerializer.Deserialize<float[]>(Assets.Load<string>($"SpectatorCustomization/spectatorDummyRoot{group}") ?? "[]")!;
		for (var i = 0; i + 2 < numbers.Length; i += 3)
			seats.Add(new(-numbers[i], numbers[i + 1], numbers[i + 2]));
	}

	void UpdateVisibility() => Crowd.Visible = enabled && drawSpectators && DebugViewManagaer.Instance.ShowStadium;

	/// <summary>Gradually changes how many spectators stand.</summary>
	void AnimateStanding(float share, float duration)
	{
		standTween?.Kill();
		standTween = Tween.Value(Crowd.StandingShare, share, duration, static standing => Crowd.StandingShare = standing);
	}

	/// <summary>Makes all groups of spectators cheer.</summary>
	public void SetGoal()
	{
		for (var group = 0; group < cheers.Length; group++)
			if (cheers[group] is not { Done: false })
				cheers[group] = MonoHelper.StartRoutine(Cheer(group));
	}

	/// <summary>A coroutine that lets one group of spectators stand up, cheer one to three times and sit down again.</summary>
	static IEnumerator Cheer(int group)
	{
		var sitting = Crowd.Groups[group];
		float secondsPerImage = sitting.SecondsPerImage, loop = secondsPerImage * sitting.Count;
		yield return Wait.Seconds(loop - (Clock.Now - sitting.Start) % loop);
		PlayMove(CrowdAnimation.SitDown, -secondsPerImage);
		yield return Wait.Seconds(SecondsPerFrame * (CrowdAnimation.SitDown.Count - 1));
		PlayMove(CrowdAnimation.Stand, secondsPerImage);
		yield return Wait.Seconds(SecondsPerFrame * (CrowdAnimation.Stand.Count * Chance.Visual.Next(1, 4) - 1));
		PlayMove(CrowdAnimation.SitDown, secondsPerImage);
		yield return Wait.Seconds(SecondsPerFrame * (CrowdAnimation.SitDown.Count - 1));
		PlayMove(CrowdAnimation.Sit, secondsPerImage);

		void PlayMove(CrowdAnimation move, float speed) => Crowd.Groups[group] = move with { SecondsPerImage = speed, Start = Clock.Now };
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgSwitchScene:
				var scene = ((ClientInnerMsg)message).Get<string>("nowSceneName") ?? "";
				drawSpectators = Game.Instance.GameType != GAME_TYPE.GAME_PVE && !GameSceneManager.IsPveScene(scene);
				UpdateVisibility();
				break;
			case OPCODE_GAME.OpStartShooting or OPCODE_GAME.OpStartGoalkeeping:
				AnimateStanding(StandingBeforeShot, duration: 0);
				break;
			case OPCODE_GAME.MsgShooterStartRun:
				AnimateStanding(0, SitDownTime);
				if (!FrameManager.Instance.Replaying)
					HoldBreath();
				break;
			case OPCODE_GAME.MsgRevertWorld:
				AnimateStanding(0, duration: 0);
				break;
			case OPCODE_GAME.MsgStopSlowMotionReplay:
				AnimateStanding(StandingAfterSuccess, JumpUpTime);
				CheerForReplay();
				break;
			case OPCODE_GAME.OpRoundFinished:
				if (((RoundFinishedMsg)message).RoundRet?.IsGoal == (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING))
				{
					SetGoal();
					AnimateStanding(StandingAfterSuccess, JumpUpTime);
				}
				break;
		}
	}
}
