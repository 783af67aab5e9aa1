using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Simulates how the goal net moves when the ball hits it, without any effect on the ball's flight. Positions are in metres, relative to
/// the centre of the goal line.
/// </summary>
public sealed class GoalNet : Component
{
	enum Side { Top, Left, Right, Back }

	readonly record struct Wire(int From, int To, float Length);

	/// <summary>The length of the net's threads, relative to the distance between its knots. It's below 1, so that the net is taut.</summary>
	const float Tension = 1 / 1.1f;

	const float StepSeconds = 0.033f, SettleTime = 2, Lift = 0.01f;

	/// <summary>
	/// How far each knot of the net moves back to its original position in one simulation step, as a fraction of the distance. Without this,
	/// the net would take seconds to straighten after a goal.
	/// </summary>
	const float ReturnRate = 0.12f;

	/// <summary>The simulation of the net stops when no knot moves further than this in one step, in metres.</summary>
	const float RestThreshold = 1e-4f;

	/// <summary>The width, height and depth of the net, in metres.</summary>
	public Vector3 size { get; private set; } = new(7.3f, 2.5f, 2.3f);

	/// <summary>The number of cells in the net across its width, depth and height.</summary>
	public int[] gridSize { get; private set; } = [14, 4, 4];

	readonly List<Vector3> knots = [];
	readonly List<Vector2> uv = [];
	readonly List<Side> sides = [];
	readonly List<ushort> triangles = [];
	readonly List<Wire> wires = [];
	readonly HashSet<int> pins = [];
	readonly int[] firstKnots = new int[4];
	Vector3[] original = [];
	MeshPart? mesh;
	BallState lastBallState = BallState.Done;
	float settleTimeLeft;
	bool isResting;

	/// <summary>The bounds of the undisturbed net, in world coordinates.</summary>
	public Bounds RestBounds
	{
		get
		{
			var bounds = Bounds.None;
			for (var i = 0; i < 8; i++)
			{
				Vector3 corner = new((i & 1) == 0 ? -size.X / 2 : size.X / 2, (i & 2) == 0 ? 0 : size.Y, (i & 4) == 0 ? 0 : size.Z);
				bounds = bounds.With(Node.ToWorld(corner));
			}
			return bounds;
		}
	}

	protected override void OnCreated()
	{
		if (Node.Get<ModelExtras>() is { } extras && extras.Numbers("size") is [var x, var y, var z]
			&& extras.Numbers("grid") is [var cellsWide, var cellsDeep, var cellsHigh])
			(size, gridSize) = (new(x, y, z), [(int)cellsWide, (int)cellsDeep, (int)cellsHigh]);
	}

	protected override void OnStarted()
	{
		foreach (var side in Enum.GetValues<Side>())
			AddPanel(side);
		ConnectPanels();
		original = [.. knots];
		CreateMesh();
	}

	(int Columns, int Rows, Vector3 Corner, Vector3 Along, Vector3 Down) Panel(Side side)
	{
		var (cellsWide, cellsDeep, cellsHigh) = (gridSize[0], gridSize[1], gridSize[2]);
		Vector3 across = new(size.X / cellsWide, 0, 0), inwards = new(0, 0, size.Z / cellsDeep), down = new(0, -size.Y / cellsHigh, 0);
		return side switch
		{
			Side.Top => (cellsWide, cellsDeep, new(-size.X / 2, size.Y, size.Z), across, -inwards),
			Side.Back => (cellsWide, cellsHigh, new(-size.X / 2, size.Y, size.Z), across, down),
			_ => (cellsDeep, cellsHigh, new(side == Side.Left ? -size.X / 2 : size.X / 2, size.Y, 0), inwards, down),
		};
	}

	int Index(Side side, int column, int row) => firstKnots[(int)side] + column + row * (Panel(side).Columns + 1);

	void AddPanel(Side side)
	{
		firstKnots[(int)side] = knots.Count;
		var (columns, rows, corner, along, down) = Panel(side);
		float width = along.Length(), height = down.Length();
		var isSidePanel = side is Side.Left or Side.Right;
		for (var row = 0; row <= rows; row++)
			for (var column = 0; column <= columns; column++)
			{
				var knot = knots.Count;
				knots.Add(corner + along * column + down * row);
				uv.Add(new(width * (isSidePanel ? columns - column : column), height * row));
				sides.Add(side);
				if (row < rows)
					wires.Add(new(knot, knot + columns + 1, height * Tension));
				if (column < columns)
					wires.Add(new(knot, knot + 1, width * Tension));
				// Knots at the bar, the posts, the ground and the rear upper corners never move, because the net is attached there.
				if (row == rows || isSidePanel && column == 0 || row == 0 && column is 0 || row == 0 && column == columns)
					pins.Add(knot);
				if (row < rows && column < columns)
					AddCell(knot, knot + 1, knot + columns + 2, knot + columns + 1, reverseWinding: side is Side.Top or Side.Right);
			}
	}

	void AddCell(int a, int b, int c, int d, bool reverseWinding)
	{
		foreach (var corner in (ReadOnlySpan<int>)(reverseWinding ? [a, c, b, a, d, c] : [a, b, c, a, c, d]))
			triangles.Add((ushort)corner);
	}

	void ConnectPanels()
	{
		var (cellsWide, cellsDeep, cellsHigh) = (gridSize[0], gridSize[1], gridSize[2]);
		for (var i = 0; i <= cellsWide; i++)
			Join(Index(Side.Top, i, 0), Index(Side.Back, i, 0));
		for (var i = 0; i <= cellsDeep; i++)
		{
			Join(Index(Side.Top, 0, i), Index(Side.Left, cellsDeep - i, 0));
			Join(Index(Side.Top, cellsWide, i), Index(Side.Right, cellsDeep - i, 0));
		}
		for (var i = 0; i <= cellsHigh; i++)
		{
			Join(Index(Side.Back, 0, i), Index(Side.Left, cellsDeep, i));
			Join(Index(Side.Back, cellsWide, i), Index(Side.Right, cellsDeep, i));
		}

		void Join(int a, int b) => wires.Add(new(a, b, 0));
	}

	// Creates a separate mesh for the net of this goal. All goals share the model's
	// mesh, so otherwise all nets would move when the ball hits one of them.
	void CreateMesh()
	{
		if (Node.Get<MeshRenderer>() is not { } renderer)
			return;
		var model = renderer.Mesh?.Parts.FirstOrDefault();
		mesh = new()
		{
			Material = model?.Material ?? "net",
			Colour = model?.Colour ?? Colour.White,
			Positions = [.. knots],
			Normals = [.. sides.Select(Outwards)],
			Uv = [.. uv],
			Indices = [.. triangles],
		};
		renderer.Mesh = new("net", [mesh]);
	}

	protected override void OnUpdate()
	{
		if (Ball.GetBall() is not { } ball)
			return;
		if (ball.BallState != lastBallState)
		{
			lastBallState = ball.BallState;
			if (lastBallState == BallState.Ready)
				settleTimeLeft = SettleTime;
		}
		if (lastBallState == BallState.BeHold || lastBallState == BallState.Ready && settleTimeLeft <= 0)
			return;
		settleTimeLeft -= Clock.Delta;
		Simulate(Node.ToLocal(ball.Node.Position), ball.BallResult == BallResult.Goal);
	}

	/// <summary>Runs one step of the cloth simulation.</summary>
	public void Simulate(Vector3 ball, bool ballTouchesNet)
	{
		if (isResting && !ballTouchesNet)
			return;
		var positions = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(knots);
		for (var i = 0; i < positions.Length; i++)
			positions[i] += (original[i] - positions[i]) * ReturnRate + new Vector3(0, Lift * StepSeconds * StepSeconds, 0);
		if (ballTouchesNet)
			Push(positions, ball);
		foreach (var (from, to, length) in wires)
		{
			var offset = positions[to] - positions[from];
			var currentLength = offset.Length();
			if (currentLength < float.Epsilon)
				continue;
			offset *= (1 - length / currentLength) * 0.5f;
			positions[from] += offset;
			positions[to] -= offset;
		}
		foreach (ref var knot in positions)
			knot.Y = Math.Max(knot.Y, 0);
		foreach (var pin in pins)
			positions[pin] = original[pin];
		if (mesh == null)
			return;
		isResting = !ballTouchesNet;
		for (var i = 0; i < positions.Length && isResting; i++)
			isResting = Vector3.DistanceSquared(positions[i], mesh.Positions[i]) < RestThreshold * RestThreshold;
		positions.CopyTo(mesh.Positions);
		mesh.Changed();
	}

	// Pushes the net outwards around the ball.
	void Push(Span<Vector3> positions, Vector3 ball)
	{
		const float Falloff = 1.7f, Radius = Ball.BallRadius / Constants.COORDINATE_SCALE;
		foreach (var side in (ReadOnlySpan<Side>)[Side.Top, Side.Left, Side.Right, Side.Back])
		{
			var outwards = Outwards(side);
			var depth = Vector3.Dot(ball - original[firstKnots[(int)side]], outwards) + Radius;
			if (depth <= 0)
				continue;
			for (var i = firstKnots[(int)side]; i < positions.Length && sides[i] == side; i++)
			{
				var offset = original[i] - ball;
				var lateralDistance = (offset - outwards * Vector3.Dot(offset, outwards)).Length();
				var pushed = original[i] + outwards * (depth * MathF.Exp(-Math.Max(lateralDistance - Radius, 0) * Falloff));
				if (Vector3.Dot(pushed - positions[i], outwards) > 0)
					positions[i] = pushed;
			}
		}
	}

	static Vector3 Outwards(Side side) => side switch
	{
		Side.Top => Vector3.UnitY,
		Side.Left => -Vector3.UnitX,
		Side.Right => Vector3.UnitX,
		_ => Vector3.UnitZ,
	};
}
