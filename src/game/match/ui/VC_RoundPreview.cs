using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Prepares the next round: assigns the roles, places the ball, the players and the camera, and scales the goal. Then immediately opens the
/// controls for the shot, while the banner of the round stays visible a moment longer.
/// </summary>
public sealed class VC_RoundPreview : ViewComponetBase
{
	/// <summary>How long the banner that announces a round is visible, in seconds.</summary>
	const float BannerTime = 1.2f;

	/// <summary>How long the game explains why a shot is taken again, in seconds.</summary>
	const float ReasonTime = 2.5f;

	bool cacheFlag;

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		GoalResultText.Hide();
		if (!cacheFlag)
			ball!.Node.Active = true;
		if (!DebugViewManagaer.Instance.ShowEmotion)
			ViewManager.Instance.DestroyWidget(WidgetID.GW_Emotion);
		if (!DebugViewManagaer.Instance.ShowStadium)
			viewRoot!.GetOrAdd<CanvasGroup>().Alpha = 0;

		var isShooter = Game.GameMode == E_GAME_MODE.EGM_SHOOTING;
		SetUpRoles(isShooter);
		Cameras.SwitchCamera(isShooter ? CameraType.ShootCamera : CameraType.KeeperCamera);
		myPlayer!.SetTransparent(1);
		oppPlayer!.SetTransparent(1);
		if (!DebugViewManagaer.Instance.ShowStadium && Cameras.CurrentCamera is { } camera)
			camera.Layers?.Remove(Layers.CastShadow);

		var shotCount = Game.GetMyRoundResult().Count + Game.GetOppRoundResult().Count;
		if (Game.GameType != GAME_TYPE.GAME_GUID)
			ShowBanner(shotCount);
		if (!Game.IsBeginner)
			goal!.SetGoalNetParentScale(GoalScale);
		cacheFlag = true;
		if (SimpleLog.Instance.LogLevel != 0)
			SimpleLog.Instance.CreateLog($"{(isShooter ? "S" : "k")}-round-{shotCount}.txt");
		GoToFightOrKeepingView();
	}

	/// <summary>The scale of the goal in the current stadium.</summary>
	static Vector3 GoalScale => DataCenter.Instance.GetCurrentStadiumInfo() is { GoalSize: > 0 and var size } ? new(size, size, 1) : Vector3.One;

	void SetUpRoles(bool isShooter)
	{
		var kickSpot = Game.BallPosIndex;
		ball!.DummyType = Anchor("DummyBall");
		ball.ResetBallState();
		var (shooter, keeper) = isShooter ? (myPlayer!, oppPlayer!) : (oppPlayer!, myPlayer!);
		Player.AssignRoles(shooter, keeper);
		shooter.DummyType = Anchor("DummyShoot");
		keeper.DummyType = Dummys.DummyType.DummyGK;
		goal!.SetTransparent(isShooter ? 1 : Goal.TransparentNetAlpha);
		if (isShooter)
		{
			Cameras.ShootCameraDummyType = Anchor("DummyShootCamera");
			Cameras.ResetCameraState(CameraType.ShootCamera);
		}
		shooter.ResetShooter();
		keeper.ResetKeeper();
		if (!isShooter)
			Cameras.ResetCameraState(CameraType.KeeperCamera);

		Dummys.DummyType Anchor(string name) => Enum.Parse<Dummys.DummyType>(name + kickSpot);
	}

	// Shows the banner that announces the round. The banner is attached to the canvas, so that it stays visible after this view has closed.
	void ShowBanner(int shotCount)
	{
		var isDecisive = ScoreBoard.IsDecisiveShot;
		var isFirstShot = shotCount % 2 == 0;
		var shooterName = GetShooter().Profile.BasicData?.Nickname ?? "";
		var text = TextManager.Instance;
		string? title = isDecisive ? text[Texts.DecisiveKick]
			: isFirstShot ? text.Fill(Texts.RoundNumber, Game.GetMyRoundResult().Count + 1)
			: null;
		var template = Node.FindChildRecursive(isDecisive ? "DecisiveMessage" : "RoundMessageNew");
		ShowBanner(template, title, text.Fill(Texts.PlayerShoots, shooterName), BannerTime);
	}

	/// <summary>Explains why a shot is taken again: the two clients have calculated different results.</summary>
	public static void ExplainRepeatedShot()
	{
		GoalResultText.Hide();
		var text = TextManager.Instance;
		ShowBanner(ResourceManager.Instance.Load<Node>("UIPrefab/Views/" + ViewID.RoundPreviewView)?.FindChildRecursive("RoundMessageNew"),
			text["TXT_Round_Again"], text["TXT_Round_TwoBalls"], ReasonTime);
	}

	static void ShowBanner(Node? template, string? top, string bottom, float seconds)
	{
		if (template?.Copy(ViewManager.Instance.MainCanvas) is not { } banner)
			return;

		SetLine(banner, "Top", top);
		SetLine(banner, "Bottom", bottom);
		banner.Active = true;
		MonoHelper.StartRoutine(RemoveBanner(banner, seconds));
	}

	static void SetLine(Node banner, string line, string? text)
	{
		if (banner.FindChildRecursive(line) is not { } node)
			return;
		node.Active = text != null;
		if (text != null && node.GetBelow<Text>() is { } label)
			label.Value = text;
	}

	// Removes the banner after a while, or as soon as a skill shows its name in the same place.
	static IEnumerator RemoveBanner(Node banner, float seconds)
	{
		var endTime = Clock.Now + seconds;
		var group = banner.GetOrAdd<CanvasGroup>();
		banner.LocalScale = new(1.3f);
		Tween.Scale(banner, Vector3.One, 0.25f);
		yield return Wait.Until(() => Clock.Now >= endTime || SkillManager.Instance.HasActiveSkills);
		if (banner.Gone)
			yield break;
		Tween.Fade(group, 0, 0.25f).OnDone(banner.Destroy);
	}

	static void GoToFightOrKeepingView()
	{
		ViewManager.Instance.SwitchView(ViewID.GameView7);
		Game.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}
}
