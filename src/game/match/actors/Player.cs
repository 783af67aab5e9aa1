using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>One of the two players of a match, who take turns as shooter and keeper.</summary>
public sealed partial class Player : BasePlayer
{
	static Player? myPlayer, oppPlayer;

	/// <summary>Whether the player is the keeper in this round.</summary>
	public bool IsKeeper { get; private set; }

	public void SetKeeper(bool isKeeper) => IsKeeper = isKeeper;

	public static void AssignRoles(Player shooter, Player keeper) => (shooter.IsKeeper, keeper.IsKeeper) = (false, true);

	/// <summary>Whether the player can shoot or, as keeper, dive at the moment.</summary>
	public bool haveOperateChance { get; private set; } = true;

	public void SetCanOperate(bool canOperate) => haveOperateChance = canOperate;

	public LoadProfileMsg Profile { get; private set; } = new();

	public void SetProfile(LoadProfileMsg profile) => Profile = profile;

	/// <summary>The power of the shot, from 0 to 1, or -1 if the time to shoot ran out.</summary>
	public float ShootStrength { get; set; }

	/// <summary>Whether the keeper is on their feet and ready for the next shot.</summary>
	public bool IsReadyForShot =>
		haveOperateChance && GetAnimationCurrentClipId() is AnimationId.GkReady or AnimationId.Idle or AnimationId.PlayerUseDrink;

	/// <summary>
	/// The marker in the stadium at which the player starts this round: near the ball for the shooter, in the goal for the keeper.
	/// </summary>
	public Dummys.DummyType DummyType { get; set; }


	/// <summary>Raised when the keeper starts a dive.</summary>
	public event Action<SGKeepingParams?>? OnKeeping;

	// The two players and their roles

	public static Player? GetMyPlayer() => myPlayer = myPlayer.Live() ?? Find(Etype.MyPlayer);

	public static Player? GetOppPlayer() => oppPlayer = oppPlayer.Live() ?? Find(Etype.OppPlayer);

	static Player? Find(Etype type) => (EntityManager.Instance.GetEntity(type) as Player).Live();

	public static Player? GetShooter() => Find(Etype.MyPlayer) is { IsKeeper: false } me ? me : Find(Etype.OppPlayer);

	public static Player? GetKeeper() => Find(Etype.MyPlayer) is { IsKeeper: true } me ? me : Find(Etype.OppPlayer);

	public bool IsMyPlayer() => PlayerType == Etype.MyPlayer;

	public bool IsOppPlayer() => PlayerType == Etype.OppPlayer;

	public bool IsShooter => !IsKeeper;

	public bool IsRobot => Profile.BasicData?.IsRobot ?? false;

	public bool IsShooting => Game.Instance.GameMode == (IsMyPlayer() ? E_GAME_MODE.EGM_SHOOTING : E_GAME_MODE.EGM_GOALKEEPING);

	// Each player has their own tuning values.

	public T? GetConfig<T>(string key) => IsMyPlayer() ? GetMyConfig<T>(key) : GetOppConfig<T>(key);

	public void SetConfig(string key, object value)
	{
		if (IsMyPlayer())
			SetMyConfig(key, value);
		else
			SetOppConfig(key, value);
	}

	public static T? GetShooterConfig<T>(string key) => GetShooter() is { } shooter ? shooter.GetConfig<T>(key) : GetMyConfig<T>(key);

	public static T? GetKeeperConfig<T>(string key) => GetKeeper() is { } keeper ? keeper.GetConfig<T>(key) : GetMyConfig<T>(key);

	public static T? GetMyConfig<T>(string key) => GameConfigurations.Instance.GetMyConfig<T>(key);

	public static T? GetOppConfig<T>(string key) => GameConfigurations.Instance.GetOppConfig<T>(key);

	public static void SetMyConfig(string key, object value) => GameConfigurations.Instance.SetMyConfig(key, value);

	public static void SetOppConfig(string key, object value) => GameConfigurations.Instance.SetOppConfig(key, value);

	/// <summary>Returns the gravity for this player's jumps, in centimetres per square millisecond.</summary>
	public float GetGravity() => GetConfig<float>("PlayerGravity");

	// Shots

	/// <summary>Calculates a shot from an aiming direction.</summary>
	public SShootingParams CalShootParas(Vector2 touchPoint, float touchSpeedFactor, Vector3 ballForward, bool kickCal)
	{
		var paras = EmptyShot();
		Ball?.CnvTouchsToSpeed(touchPoint, touchSpeedFactor, paras, ballForward, kickCal);
		return paras;
	}

	/// <summary>Calculates a shot from a swipe. If the swipe is invalid, the shot's direction is zero.</summary>
	public SShootingParams CalShootParas(List<TouchRecord>? touchTrack)
	{
		var paras = EmptyShot();
		if (touchTrack != null)
			Ball?.CnvTouchsToSpeed(touchTrack, paras);
		return paras;
	}

	static SShootingParams EmptyShot() => new() { Direction = { 0, 0, 0 } };

	/// <summary>Starts the ball's flight.</summary>
	public void Shoot() => Ball?.Shoot();

	/// <summary>Sets the parameters of the next shot.</summary>
	public void Shoot(SShootingParams paras) => Ball?.SetShootingParams(paras);

	// Start of a round

	public void ResetShooter()
	{
		StateMachine.ResetStateMachineState(true);
		ResetPosAndRotation();
	}

	public void ResetKeeper()
	{
		StateMachine.ResetStateMachineState(true);
		ResetPosAndRotation();
	}

	public void ResetPosAndRotation()
	{
		if (IsKeeper)
			StandInGoal();
		else
			StandAtBall();
	}

	void StandInGoal()
	{
		const float StraightAheadTolerance = 0.05f;
		ResetPosition();
		var spot = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING
			&& Enum.TryParse<Dummys.DummyType>("DummyBall" + Game.Instance.BallPosIndex, out var kickSpot)
				? kickSpot
				: Dummys.DummyType.DummyBall3;
		var toBall = (Dummys.Instance.GetDummyTransform(spot)?.Position ?? Vector3.Zero) - Node.Position;
		SetRotation(Vector3.Cross(Vector3.Normalize(toBall), Vector3.UnitZ).Length() < StraightAheadTolerance
			? Rotations.Around(Vector3.UnitY, 180) : Rotations.FromTo(Vector3.UnitZ, toBall));
		SetAnimationClip(AnimationId.Idle);
		Speed = Acceleration = Vector3.Zero;
		MessageDispatcher.Instance.DispatchMessage(new KeeperResetedMsg());
	}

	void StandAtBall()
	{
		if (Dummys.Instance.GetDummyTransform(DummyType) is { } marker)
		{
			SetRotation(Rotations.Look(marker.Forward));
			SetPosition(marker.GetPosition());
		}
		SetAnimationClip(AnimationId.ShooterReady);
		ResetModel();
	}

	public void ResetPosition()
	{
		ResetModel();
		if (Dummys.Instance.GetDummyTransform(DummyType) is { } marker)
			SetPosition(marker.GetPosition());
	}

	/// <summary>In career mode, makes the keeper drop the ball that they have caught, so that they can catch the next one.</summary>
	public void ReleaseBall()
	{
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyBall, Node) is not { } hands)
			return;
		foreach (var heldNode in hands.Children)
			if (heldNode.Get<Ball>() is { } ball)
			{
				heldNode.LocalPosition = Vector3.Zero;
				ball.SetPosition(heldNode.GetPosition());
				ball.SetRotation(Quaternion.Identity);
				ball.ReleaseFromHoldingState();
				return;
			}
	}

	// Animations

	/// <summary>The animator of the player's model. It doesn't run by itself: call UpdateAnimator to advance it.</summary>
	public override Animator? Animator
	{
		get
		{
			if (animator.Live() != null)
				return animator;
			animator = GetModel()?.GetBelow<Animator>();
			if (animator != null)
				InitSplitAnimMode();
			return animator;
		}
	}

	/// <summary>Starts an animation of the player. If its name contains "WB" (with ball), the ball is placed in the player's hands.</summary>
	public override void SetAnimationClip(string animationName, bool autoPlay)
	{
		base.SetAnimationClip(animationName, autoPlay);
		if (animationName.Contains("WB"))
			(PVEServer.Instance.IsMultiBallMode() ? Ball.GetFirstBall() : Ball.GetBall())?.SetHoldingDummy(this);
	}

	// Collision shapes

	/// <summary>Returns the player's flat collision shapes. A keeper's shapes match the current pose of the animation.</summary>
	public override List<Polygon2D> GetAllPolygonColliders() => IsShooter || PlayerColliderHelper.Instacne.Live() is not { } body
		? base.GetAllPolygonColliders()
		: body.GetPlayerColliders(GetAnimationCurrentClipId(), GetAnimationPercent(), position, GetRotation());

	public override List<Box> GetAllBoxColliders() => PlayerColliderHelper.Instacne.Live() is not { } body ? boxes
		: body.GetBoxPlayerColliders(GetAnimationCurrentClipId(), GetAnimationPercent(), position, GetRotation());

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not ClientInnerMsg change)
			return;
		if (change.Opcode == OPCODE_GAME.MsgHaveModelPropetyChanged)
			Resize(change.Get<string>("name"), change.Get<Vector3>("preScale"), change.Get<Vector3>("nowScale"));
		else if (change.Opcode == OPCODE_GAME.MsgOppPlayerDataChanged && IsOppPlayer() && ViewManager.Instance.CurrentViewID != "GameCore/MatchView"
			&& change.Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpEquipments) == true)
			UpdateAppearance();
	}

	/// <summary>Updates the opponent's model from their profile.</summary>
	/// <returns>The clothes, equipment and face from the profile, with which the caller can render the opponent's portrait</returns>
	public EquipedAppearanceData UpdateAppearance(bool capturePortrait = true)
	{
		EquipedAppearanceData appearance = new();
		DataCenter.Instance.GetOppAppearance(out var equips, out var jerseys, out var face);
		TTTT.FromEquipedAppearancesData(appearance, DataCenter.Instance.OppPlayerMsg?.BasicData?.EquipedCostume, face, equips, jerseys,
			DataCenter.Instance.OppIsMale);
		if (EntityGenerator.Instance.OppPlayer(appearance, false, capturePortrait: capturePortrait) is { } model)
		{
			model.Name = "oppPlayerModel";
			ChangeModel(model, false);
		}
		return appearance;
	}

	Tween? resizeTween;

	// A skill has changed the size of the keeper or their hands, so change the collision model in the same way.
	void Resize(string? name, Vector3 oldScale, Vector3 newScale)
	{
		const float ResizeTime = 0.4f;
		if (GetKeeper() is not { } keeper || name?.Split('.') is not [var owner, .. var part]
			|| owner != (keeper.IsMyPlayer() ? "myplayer" : "oppplayer"))
			return;
		var body = PlayerColliderHelper.Instacne.Live();
		if (part is ["bip01lhand" or "bip01rhand"])
			body?.Node.FindChildRecursive(part[0] == "bip01lhand" ? "Bip01 L Hand" : "Bip01 R Hand")?.LocalScale = newScale;
		else if (part is [])
		{
			body?.Scale = newScale;
			if (keeper == this && !FrameManager.Instance.FastPlay && GetModel() is { } model)
			{
				resizeTween?.Kill();
				// Don't animate the keeper's return to their normal size. It happens when the round's result is shown, and the camera changes at that
				// moment.
				if (newScale.Y < oldScale.Y)
					return;
				model.LocalScale = oldScale;
				resizeTween = Tween.Scale(model, newScale, ResizeTime).With(Ease.Spring);
			}
		}
	}
}
