using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The ball's model and trail, and the additional balls in career levels.
partial class Ball
{
	Trail? ballTrailRender;
	Node? ballModel;

	/// <summary>The balls that are in play in a timed career task. Other matches don't use this list.</summary>
	public static List<Ball> ActiveBalls { get; } = [];

	/// <summary>
	/// Returns the first ball that is flying or held by the keeper. Balls that are still waiting for their shot are skipped. Only timed career
	/// tasks have several balls.
	/// </summary>
	public static Ball? GetFirstBall() => ActiveBalls.Find(static b => b is { Gone: false, BallState: BallState.Flying or BallState.BeHold });

	public static Ball? CreateBall()
	{
		if (EntityManager.Instance.GetEntity(Etype.Ball) is not Ball first)
			return null;
		var copy = first.Node.Copy();
		copy.Name = "Ball" + ActiveBalls.Count;
		// Remove the copied effects, because the new ball's model script creates its own.
		foreach (var effect in copy.AllBelow<Effect>().ToArray())
			effect.Node.Destroy();
		copy.Active = true;
		return copy.Get<Ball>();
	}

	/// <summary>Adds another ball to the career level.</summary>
	public static void UseBall()
	{
		if (CreateBall() is not { } newBall)
			return;
		ball = newBall;
		newBall.Node.GetBelow<PartBase>()?.OnInit();
		ActiveBalls.Add(newBall);
		newBall.DummyType = Dummys.DummyType.Dummy_BallPVE;
		newBall.Prepare();
	}

	public static void PveInit() => PveClean();

	/// <summary>Removes all additional balls and keeps the normal one.</summary>
	public static void PveClean()
	{
		ball = EntityManager.Instance.GetEntity(Etype.Ball) as Ball;
		foreach (var other in ActiveBalls)
			if (other != ball && !other.Gone)
			{
				other.Node.GetBelow<PartBase>()?.OnRelease();
				other.Node.Destroy();
			}
		ActiveBalls.Clear();
		if (ball != null)
			ActiveBalls.Add(ball);
	}

	public Node? GetModel() => ballModel.Live() ?? CoordinateSysExt.GetChild(Node, static n => n.Name == Constants.BallModelName);

	/// <summary>Replaces the ball's model.</summary>
	public void ChangeModel(Node newModel, bool resetPos)
	{
		if (BallState == BallState.Flying)
		{
			Log.Error("ball is flying ,and change ball");
			return;
		}
		var old = GetModel();
		if (old == newModel)
		{
			Log.Error("replace same ball model,are u sure???");
			return;
		}

		if (old != null)
		{
			old.GetBelow<PartBase>()?.OnRelease();
			old.Destroy();
		}
		newModel.SetParent(Node, keepWorldPose: false);
		newModel.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
		newModel.Tag = "BallModel";
		SetTrail(newModel);
		ballModel = newModel;
		newModel.Active = true;
		if (resetPos)
			ResetPosAndState(true);
		else
			CloseTrail();
		newModel.Get<PartBase>()?.OnInit();
	}

	// Uses the trail of the ball's new model. If the model has no trail, adds one that looks like the previous trail.
	void SetTrail(Node model)
	{
		var trail = model.Get<Trail>();
		if (trail == null)
		{
			trail = model.Add<Trail>();
			if (ballTrailRender is { } template)
				(trail.StartWidth, trail.EndWidth, trail.StartColour, trail.EndColour, trail.Texture, trail.IsAdditive)
					= (template.StartWidth, template.EndWidth, template.StartColour, template.EndColour, template.Texture, template.IsAdditive);
		}
		if (ballTrailRender is { } previousTrail)
			previousTrail.Enabled = false;
		ballTrailRender = trail;
	}

	public void CloseTrail()
	{
		ballTrailRender?.Clear();
		ShowTrail(false, 0.5f);
	}

	void ShowTrail(bool shown, float life)
	{
		if (ballTrailRender is not { } trail)
			return;
		trail.Enabled = shown;
		trail.Life = life;
	}

	// Log output for comparing the same round on two clients

	/// <summary>Writes the state of the ball and the keeper to the match log.</summary>
	public void LogData()
	{
		if (BallResult != BallResult.Unknow)
			return;

		var log = SimpleLog.Instance;
		foreach (var (type, entity) in EntityManager.Instance)
		{
			if (type is Etype.MyPlayer or Etype.OppPlayer && entity is Player { IsKeeper: true, Gone: false } keeper)
			{
				log.LogInfo("ball state:" + BallState);
				log.LogInfo($"{FrameManager.Instance.FrameId} ballPos:{position.ToStringWithFormat("f8")}");
				log.LogInfo("ballOldPos:" + oldPosition.ToStringWithFormat("f8"));
				log.LogInfo("ballSpeed:" + Speed.ToStringWithFormat("f8"));
				log.LogInfo("ball Acc:" + Acceleration.ToStringWithFormat("f8"));
				var boxes = keeper.GetAllBoxColliders();
				var body = PlayerColliderHelper.Instacne.Live();
				log.LogInfo($"currentAniName:{body?.CurrentAnimationName}normalizedTime:{body?.GetAnimationPercent()}");
				log.LogInfo("keeper pos:" + Plain(keeper.GetPosition()));
				log.LogInfo("keeper eluer:" + Plain(Rotations.ToEuler(keeper.GetRotation())));
				log.LogInfo("keeperAcc:" + Plain(keeper.Acceleration));
				log.LogInfo("keeperSpeed:" + Plain(keeper.Speed));
				foreach (var box in boxes)
					log.LogInfo(box.ToString());
			}
			log.LogInfo("");
		}

		static string Plain(Vector3 v) => $"{v.X} {v.Y} {v.Z}";
	}
}
