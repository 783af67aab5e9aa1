/*
 * Builds the match scene and then starts the game's managers, in two routines that WaitConnected
 * runs one after the other. LoadAllResources registers the court, goal, ball, players and
 * colliders while the files download. SetUpAll starts only once those downloads have ended,
 * because its last step decides from the version file whether to connect. Both raise the shared
 * progress field, which OnRenderUpdate turns into slider movement in the frames between yields.
 */
using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Loads the match scene over several frames, so that the progress bar keeps moving.
partial class VC_Load
{
	IEnumerator LoadAllResources()
	{
		progress = 0.2f;

		// Each step first checks EntityManager, so a second run of the loading screen keeps
		// registered entities instead of adding duplicates.
		AddFixedEntity<Court>(Etype.Court, Dummys.DummyType.DummyCourt);
		AddFixedEntity<Goal>(Etype.Goal, Dummys.DummyType.DummyGoal);
		if (!HasEntity(Etype.Ball))
			AddBall();
		yield return null;

		if (!HasEntity(Etype.MyPlayer))
		{
			myPlayer = AddPlayer("MyPlayer", Etype.MyPlayer, CameraManager.CameraType.MyPlayerCamera);
			if (myPlayer != null)
			{
				// The player starts as the shooter and the opponent as the keeper, each with the
				// matching reset.
				myPlayer.SetKeeper(false);
				myPlayer.DummyType = Dummys.DummyType.DummyShoot3;
				myPlayer.ResetShooter();
				myPlayer.SetAnimationClip(AnimationId.Idle);
				myPlayer.ChangeModel(EntityGenerator.Instance.MyPlayer(true, false, false), true);
			}
			yield return null;
		}
		if (!HasEntity(Etype.OppPlayer))
		{
			oppPlayer = AddPlayer("OppPlayer", Etype.OppPlayer, CameraManager.CameraType.OppPlayerCamera);
			if (oppPlayer != null)
			{
				oppPlayer.SetKeeper(true);
				oppPlayer.ResetKeeper();
				oppPlayer.SetAnimationClip(AnimationId.Idle);
				oppPlayer.ChangeModel(EntityGenerator.Instance.GuideOppPlayer(), true);
			}
		}
		AddColliders();
		SdkLogManager.LogLoadingEvent("ProgressTo71");
		// Progress is now 0.2 + 0.5 = 0.7. SetUpAll adds 0.1 and 0.14, which makes 0.94 before the
		// server's messages add the rest.
		progress += 0.5f;
		yield return null;

		Game.Instance.SetKickSpot(3);
		if (CameraManager.Instance is { } cameras)
			cameras.ShootCameraDummyType = Dummys.DummyType.DummyShootCamera3;
		SimpleLog.Instance.LogLevel = GameProgram.Options.Debug ? LogLevel.Info : LogLevel.Off;
	}

	static bool HasEntity(Etype type) => EntityManager.Instance.GetEntity(type) != null;

	static void AddFixedEntity<T>(Etype type, Dummys.DummyType anchorType) where T : Entity, new()
	{
		// The component goes on the anchor's own node, so nothing is spawned. Without an anchor,
		// the entity is skipped silently.
		if (!HasEntity(type) && Dummys.Instance.GetDummyTransform(anchorType) is { } anchor)
			EntityManager.Instance.RegisterEntity(anchor.GetOrAdd<T>());
	}

	static void AddBall()
	{
		if (Assets.Spawn("GamePlay/OriginBall")?.Get<Ball>() is not { } ball)
			return;
		ball.Node.Name = "Ball";
		EntityManager.Instance.RegisterEntity(ball);
		ball.ChangeModel(EntityGenerator.Instance.BuildBall(0), true);
		ball.DummyType = Dummys.DummyType.DummyBall3;
		ball.ResetPosAndState(false);
	}

	/// <summary>
	/// Returns null if the prefab or its Player component is missing, and nothing is registered
	/// then.
	/// </summary>
	static Player? AddPlayer(string name, Etype type, CameraManager.CameraType cameraType)
	{
		if (Assets.Spawn("GamePlay/CommonPlayer")?.Get<Player>() is not { } player)
			return null;
		player.Node.Name = name;
		player.PlayerType = type;
		EntityManager.Instance.RegisterEntity(player);
		if (player.Node.GetBelow<Camera>() is { } camera)
		{
			(camera.Node.Name, camera.Node.Tag) = (cameraType.ToString(), Tags.ThreeDSsceneCamera);
			// A camera already known for this type stays in use.
			if (CameraManager.Instance is { } cameras && cameras.GetCamera(cameraType) == null)
				cameras.AddCamera(camera);
		}
		return player;
	}

	static void AddColliders()
	{
		if (!HasEntity(Etype.ColliderModel) && Assets.Spawn("GamePlay/PlayerColliderModel")?.Get<PlayerColliderHelper>() is { } model)
			EntityManager.Instance.RegisterEntity(model);
	}

	IEnumerator SetUpAll()
	{
		SdkLogManager.LogLoadingEvent("InitalAllSystemBegin");
		progress += 0.1f;
		yield return SkillManager.Instance.Initial();
		EquipManager.Instance.Init();
		ChestManager.Instance.Init();
		AnimationManager.Instance.Initial();
		ObjectPool.Instance.Initial();
		SpritePool.Instance.Initail();
		progress += 0.14f;
		yield return null;

		LoadDefaultStadiums();
		// VC_Login sets this to true again when the profile arrives.
		ProfilerManager.Instance.HaveGetMyProfile = false;
		SdkLogManager.LogLoadingEvent("LoadDefaultStadiumsOver");
		ShowStatus(Texts.Connecting);
		// Keep this last, because the login that follows a connection waits for the managers
		// initialised above.
		ConnectOrUpdate();
	}

	/// <summary>Loads the default stadiums, so that their names are available before the server sends its own list.</summary>
	public static void LoadDefaultStadiums()
	{
		const int StadiumCount = 9;
		var list = DataCenter.Instance.AllStadiumsData.Stadiums;
		// Clearing first keeps a repeated call at nine stadiums at most, not eighteen.
		list.Clear();
		list.AddRange(ReadExcel.Rows("DataDesign/Stadiums").Take(StadiumCount).Select(static row => row.ToMessage<StadiumItem>()));
	}
}
