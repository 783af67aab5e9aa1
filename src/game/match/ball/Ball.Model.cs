using System.Numerics;
using Common;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// What is seen of it, and the further balls of career levels.
partial class Ball
{
	Trail? ballTrailRender;
	Node? ballModel;

	/// <summary>The balls in play in a career level with several.</summary>
	public static List<Ball> ActiveBalls { get; } = [];

	/// <summary>The last one that came into play.</summary>
	public static Ball? GetFirstBall()
	{
		if (ActiveBalls.Count > 0)
			return ActiveBalls[^1];
		Log.Error("active balls is empty");
		return null;
	}

	public static Ball? CreateBall()
	{
		if (EntityManager.Instance.GetEntity(Etype.Ball) is not Ball first)
			return null;
		var copy = first.Node.Copy();
		copy.Name = "Ball" + ActiveBalls.Count;
		copy.Active = true;
		return copy.Get<Ball>();
	}

	/// <summary>Brings a further ball into play.</summary>
	public static void UseBall()
	{
		if (CreateBall() is not { } made)
			return;
		ball = made;
		ActiveBalls.Add(made);
		made.DummyType = Dummys.DummyType.Dummy_BallPVE;
		made.ResetBallState();
	}

	public static void PveInit() => PveClean();

	/// <summary>Leaves only the match's own ball.</summary>
	public static void PveClean()
	{
		ball = EntityManager.Instance.GetEntity(Etype.Ball) as Ball;
		foreach (var other in ActiveBalls)
			if (other != ball && !other.Gone)
				other.Node.Destroy();
		ActiveBalls.Clear();
		if (ball != null)
			ActiveBalls.Add(ball);
	}

	public Node? GetModel() => ballModel.Live() ?? CoordinateSysExt.GetChild(Node, static n => n.Name == Constants.BallModelName);

	/// <summary>Puts on another look.</summary>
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

		old?.Destroy();
		newModel.SetParent(Node, keepWorldPose: false);
		newModel.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
		newModel.Tag = "BallModel";
		ballTrailRender = newModel.GetOrAdd<Trail>();
		ballModel = newModel;
		newModel.Active = true;
		if (resetPos)
			ResetPosAndState(true);
		else
			CloseTrail();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallModelChanged));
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

	/// <summary>Writes what it and the keeper are doing to the match's log.</summary>
	public void LogData()
	{
	}

	/// <summary>Notes a place, to compare a replay with the round it repeats.</summary>
	public void AddPosInfoCheck(string tag, uint frameId, Vector3 pos)
	{
	}

	public static void ClearLogBuffer()
	{
	}
}
