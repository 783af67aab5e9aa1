using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>Shows the winner and the loser of a round, and tells the server that this client is ready for the next round.</summary>
public sealed class VC_RoundResult : ViewComponetBase
{
	/// <summary>Pass this argument when opening the round's result after a replay. The result is then shown for a shorter time.</summary>
	public const string AfterReplay = nameof(AfterReplay);

	/// <summary>How long the result of a round is visible, in seconds.</summary>
	const float NextTurnTime = 2.4f;

	/// <summary>How long the result of a round is visible after a replay of the shot, in seconds.</summary>
	const float AfterReplayTime = 1.8f;

	/// <summary>The share of a reaction animation that is skipped at its start, from 0 to 1.</summary>
	const float AnimationStart = 0.2f;

	/// <summary>The minimum distance between the ball and the camera, in metres. A closer ball is hidden.</summary>
	const float MinCameraDistance = 4;

	/// <summary>
	/// The maximum height of the ball when the camera switches to the result of the round, in metres. A higher ball is hidden, because it
	/// would seem to drop out of nowhere.
	/// </summary>
	const float MaxBallHeight = 0.5f;

	/// <summary>How far the centre of the loser's picture is below their head, in metres.</summary>
	const float TargetOffset = 0.08f;

	/// <summary>The image of the camera that shows the loser.</summary>
	static readonly RenderTexture cameraTexture = new(354, 531);

	Player keeper = null!, shooter = null!;
	Timer? skipToNextTimer;
	Camera? loserCamera;
	Node? loserHead;
	Quaternion originalCameraRotation;
	bool isHaveSkip, wasReplayed;

	/// <summary>
	/// The loser of the round and the node that shows their picture, next to which their speech bubbles appear. Null if the picture isn't
	/// visible.
	/// </summary>
	public static (Player Player, Node Picture)? Loser { get; private set; }

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		GoalResultText.Hide();
		wasReplayed = paras is [AfterReplay];
		(keeper, shooter) = (GetKeeper(), GetShooter());
		// End the skill effects. Otherwise a whirlwind could cover the camera.
		SkillManager.Instance.ReleaseSkill();
		var wasHeld = ball!.BallState == BallState.BeHold;
		ball.ReleaseFromHoldingState();
		Node.Get<Button>()?.SetClick(SkipToNextTurn);
		shooter.SetTransparent(1);
		PlacePlayers();
		goal!.SetTransparent(1);
		Cameras.SwitchCamera(CameraType.FreedomCamera);
		StartCamera();
		// Hide a ball that was caught or is still in the air. Otherwise, it would seem to drop out of nowhere after the change of camera.
		if (wasHeld || ball.Node.Position.Y > MaxBallHeight)
			ball.Node.Active = false;
		HideNearBall();
		if (!DebugViewManagaer.Instance.ShowStadium && Cameras.CurrentCamera is { } camera)
			camera.Layers?.Remove(Layers.CastShadow);
		if (Node.Get<RawImage>("LoserPicture") is { } picture)
			picture.Texture = cameraTexture;
		var won = HasMyPlayerWon();
		PlayReaction(myPlayer!, won, DataCenter.Instance.male);
		PlayReaction(oppPlayer!, !won, DataCenter.Instance.OppIsMale);
		ViewStartCourtine(PlayCameraAnimation());
	}

	void PlacePlayers()
	{
		shooter.DummyType = Dummys.DummyType.DummyStFinished00;
		keeper.DummyType = Dummys.DummyType.DummyGKFineshed00;
		shooter.ResetShooter();
		keeper.ResetKeeper();
		foreach (var player in new[] { shooter, keeper })
			if (Dummys.Instance.GetDummyTransform(player.DummyType) is { } marker)
			{
				var position = CoordinateSysExt.GetPosition(marker);
				player.SetPosition(position.X, position.Y, position.Z);
				player.Node.Forward = marker.Forward;
			}
	}

	// Update the camera immediately. Otherwise the first frame would show its last position from the previous round.
	void StartCamera()
	{
		var freedomCamera = Cameras.GetCamera(CameraType.FreedomCamera)?.Get<Animator>();
		freedomCamera?.Play(HasMyPlayerWon() == myPlayer!.IsShooting ? "StFinish" : "GkFinish");
		freedomCamera?.Update(0);
	}

	// Hides the ball until the next round if it blocks the camera's view.
	void HideNearBall()
	{
		if (Cameras.CurrentCamera is { } camera && Vector3.Distance(camera.Node.Position, ball!.Node.Position) < MinCameraDistance)
			ball.Node.Active = false;
	}

	IEnumerator PlayCameraAnimation()
	{
		yield return null;
		var won = HasMyPlayerWon();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayRoundAnimation));
		StartLoserCamera(won ? oppPlayer! : myPlayer!, won ? CameraType.OppPlayerCamera : CameraType.MyPlayerCamera);
		GoToNextTurn();
	}

	/// <summary>Whether the local player has won this round: as the shooter by scoring, as the keeper by not conceding a goal.</summary>
	bool HasMyPlayerWon() => myPlayer!.IsShooting ? Game.GetMyRoundResult().LastOrDefault() : !Game.GetOppRoundResult().LastOrDefault();

	void StartLoserCamera(Player loser, CameraType type)
	{
		if (Cameras.GetCamera(type) is not { } camera)
			return;
		(loserCamera, originalCameraRotation) = (camera, camera.Node.LocalRotation);
		loserHead = loser.Node.FindChildRecursive("Bip01 Head");
		camera.Target = cameraTexture;
		Cameras.OpenCamera(type);
		ShowLoser(true);
		if (Node.FindChildRecursive("LoserPicture") is { } picture)
			Loser = (loser, picture);
	}

	void ShowLoser(bool show)
	{
		if (Node.FindChildRecursive("LoserFrame") is { } frame)
			frame.Active = show;
	}

	static void PlayReaction(Player player, bool won, bool male)
	{
		var name = (won, player.IsKeeper, male) switch
		{
			(false, _, _) => $"PlayerRoundLose0{RandomInt(1, 3) switch { 3 => 4, var n => n }}",
			(_, false, true) => $"StRoundWin0{RandomInt(1, 7)}",
			(_, false, false) => RandomInt(0, 1) == 1 ? $"StFemaleRoundWin0{RandomInt(0, 2) * 2}" : $"StRoundWin0{RandomInt(5, 7)}",
			(_, true, true) => $"GkRoundWin0{RandomInt(1, 3)}",
			// When a female keeper has won the round, always use this animation. The other victory animations soon look like the reaction to a
			// defeat.
			(_, true, false) => nameof(AnimationId.StFemaleRoundWin04),
		};
		player.SetAnimationClip(Enum.Parse<AnimationId>(name), AnimationStart);

		static int RandomInt(int from, int to) => Chance.Visual.Next(from, to + 1);
	}

	void GoToNextTurn()
	{
		After(0, static () =>
		{
			var ready = new ReadyForNextTurnMsg();
			Game.SendExternalMsg(ready);
			MessageDispatcher.Instance.DispatchMessage(ready);
		});
		var timeScale = MathF.Max(1, GameConfigurations.Instance.GetMyConfig<float>("RoundFinishTimeScale"));
		Clock.Scale = timeScale;
		skipToNextTimer = Timer.Register((wasReplayed ? AfterReplayTime : NextTurnTime) / timeScale, SkipToNextTurn);
	}

	void SkipToNextTurn()
	{
		if (isHaveSkip)
			return;
		isHaveSkip = true;
		Game.SendExternalMsg(new SkipRoundResultAnimation());
	}

	public override void OnFixedUpdate()
	{
		keeper.OnFixedUpdate();
		ball!.OnFixedUpdate();
		ball.OnRenderUpdate();
		keeper.StateMachine.OnFixedUpdate();
		shooter.StateMachine.OnFixedUpdate();
	}

	public override void OnRenderUpdate()
	{
		HideNearBall();
		// The loser may sink to the ground, so keep the camera on their head.
		if (loserCamera.Live() is { } camera && loserHead.Live() is { } head)
			camera.Node.LookAt(head.Position - new Vector3(0, TargetOffset, 0));
	}

	public override void OnClose()
	{
		Clock.Scale = 1;
		Timer.Cancel(skipToNextTimer);
		base.OnClose();
		isHaveSkip = false;
		Loser = null;
		ball!.ResetBallState();
		ShowLoser(false);
		Cameras.CloseCamera(CameraType.OppPlayerCamera);
		Cameras.CloseCamera(CameraType.MyPlayerCamera);
		if (loserCamera.Live() is { } camera)
		{
			camera.Target = null;
			camera.Node.LocalRotation = originalCameraRotation;
		}
		loserCamera = null;
		VC_Shooting7.ShowGoalFireworks(false);
	}
}
