/*
 * Sets up the first round, then either loads the tutorial's stadium or flies a camera through its
 * preview clips. OnFixedUpdate or OnRenderUpdate, depending on useFixupdateMode, advances the
 * flight through UpdateCamera. Both ways end in ReportReady, which tells the server that this
 * client is ready. OnClose puts the camera back where the flight found it.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Moves the camera through the stadium while both players wait in position for the first round. Then notifies the server that this client
/// is ready.
/// </summary>
public sealed class VC_CourtPreview : ViewComponetBase
{
	static readonly string[] cameraClips = ["StadiumPreview1", "StadiumPreview2"];

	Animator? previewCameraAnimator;
	(Vector3 Position, Quaternion Rotation) originalPose;
	/// <summary>
	/// Index of the current clip. With two clips it goes 0, 1, 2, and at 2 the flight is over:
	/// UpdateCamera then returns early, so the server is notified only once.
	/// </summary>
	int clipIndex;

	/// <summary>
	/// Whether the camera moves in logic frames, so that its flight through the stadium takes equally long on every computer.
	/// </summary>
	public bool useFixupdateMode { get; set; } = true;

	static bool IsTutorial => Game.Instance.GameType == GAME_TYPE.GAME_GUID;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (IsTutorial && ScoreBoard.Instance is { } board)
			board.Node.Active = false;
		SetUpFirstRound(ball!, myPlayer!, oppPlayer!);

		if (IsTutorial)
			StartRoutine(LoadFirstStadium());
		else
			StartFlight();
		if (!DebugViewManagaer.Instance.ShowStadium)
			viewRoot!.GetOrAdd<CanvasGroup>().Alpha = 0;
	}

	/// <summary>Places the ball and the players for the first round and starts the stadium's background sound.</summary>
	internal static void SetUpFirstRound(Ball ball, Player mine, Player opponent)
	{
		Game.Instance.SetKickSpot(3);
		ball.DummyType = Dummys.DummyType.DummyBall3;
		ball.ResetPosAndState(false);
		SoundsManger.Instance.Play(SoundID.Bg_Stadium, true, true);
		// The home player shoots first, and the other one keeps goal.
		if (DataCenter.Instance.IsHome)
			PlacePlayers(mine, opponent);
		else
			PlacePlayers(opponent, mine);
	}

	static void PlacePlayers(Player shooter, Player keeper)
	{
		shooter.DummyType = Dummys.DummyType.DummyShoot3;
		keeper.DummyType = Dummys.DummyType.DummyGK;
		Player.AssignRoles(shooter, keeper);
		shooter.ResetShooter();
		keeper.ResetKeeper();
	}

	/// <summary>
	/// The tutorial has no flight, so the client reports ready as soon as the scene has loaded.
	/// </summary>
	IEnumerator LoadFirstStadium()
	{
		yield return GameSceneManager.Instance.SwitchArtScene("Art01");
		ReportReady(this);
	}

	internal static void ReportReady(ViewComponetBase preview)
	{
		Game.Instance.SendExternalMsg(new PlayerIntroFinishedMsg());
		preview.Node.GetBelow<VC_LateOpponent>()?.WarnIfLate();
	}

	void StartFlight()
	{
		CameraManager.Instance!.SwitchCamera(CameraType.PreviewCamera);
		previewCameraAnimator = CameraManager.Instance!.GetCamera(CameraType.PreviewCamera)?.Get<Animator>();
		// Without an animator no clip can ever end, so report ready now instead of leaving the
		// server waiting.
		if (previewCameraAnimator == null)
		{
			ReportReady(this);
			return;
		}
		// Must be saved before the first clip moves the camera, because OnClose restores this
		// pose.
		originalPose = (previewCameraAnimator.Node.Position, previewCameraAnimator.Node.Rotation);
		previewCameraAnimator.Enabled = !useFixupdateMode;
		clipIndex = 0;
		previewCameraAnimator.Play(cameraClips[clipIndex]);
		// Zero seconds put the camera at the start of the clip without advancing it.
		previewCameraAnimator.Update(0);
	}

	public override void OnFixedUpdate()
	{
		if (useFixupdateMode)
			UpdateCamera(Time.DeltaTimeS);
	}

	public override void OnRenderUpdate()
	{
		if (!useFixupdateMode)
			UpdateCamera(Clock.Delta);
	}

	void UpdateCamera(float seconds)
	{
		// The animator is also null throughout the tutorial, where no flight starts.
		if (previewCameraAnimator == null || clipIndex >= cameraClips.Length)
			return;
		previewCameraAnimator.Update(seconds);
		if (previewCameraAnimator.NormalizedTime < 1)
			return;
		if (++clipIndex < cameraClips.Length)
			previewCameraAnimator.Play(cameraClips[clipIndex]);
		else
			ReportReady(this);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (previewCameraAnimator.Live()?.Node is { } cameraNode)
			cameraNode.SetPose(originalPose.Position, originalPose.Rotation);
		if (IsTutorial)
			ViewManager.Instance.ShowWidget(WidgetID.GW_GuidStart);
	}
}
