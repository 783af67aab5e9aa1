using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A target in the goal that the player has to hit in some career tasks. The goal is divided into cells, whose columns and rows start at 1.
/// </summary>
public sealed class PveBazi : Component
{
	const int CoinCount = 15;
	const float SpinTime = 0.5f, Gravity = 9.81f;

	readonly List<(Node Node, Vector3 Speed)> coins = [];
	(int Column, int Row) currentArea, initArea;

	/// <summary>The position to which the target is moving, or null.</summary>
	Vector3? destination;

	/// <summary>The area in which the target can be. It's relative to the goal, because the goal can be rotated.</summary>
	Bounds area;

	Vector3 halfSize;
	Vector3 baseToCentre;

	float moveSpeed = 0.5f, spinLeft;

	public int Columns { get; private set; } = 1;

	public int Rows { get; private set; } = 1;

	/// <param name="mouth">
	/// The inside of the goal, where the target can move, in world coordinates. Call this before a task rotates the goal
	/// </param>
	public void SetArea(Bounds mouth)
	{
		var goal = Node.Parent?.Position ?? Vector3.Zero;
		area = new(mouth.Min - goal, mouth.Max - goal);
		var board = Node.GetBelow<Collider>()?.WorldBounds ?? default;
		(halfSize, baseToCentre) = (board.Size / 2, board.Center - Node.Position);
		Columns = Math.Max(1, (int)(mouth.Size.X / board.Size.X));
		Rows = Math.Max(1, (int)(mouth.Size.Y / board.Size.Y));
		foreach (var splinter in Splinters)
			splinter.Active = false;
	}

	IEnumerable<Node> Splinters => Node.Children.Where(static n => n.Name.StartsWith("Splinter", StringComparison.Ordinal));

	/// <param name="speed">The speed of the target, in metres per second</param>
	public void SetUp(float speed)
	{
		if (speed > 0)
			moveSpeed = speed;
		initArea = GetEdgePos();
		SetInitPos();
	}

	void SetInitPos()
	{
		currentArea = initArea;
		Place(GetVec3ByVec2(initArea));
	}

	/// <summary>Moves the centre of the target to a position.</summary>
	public void Place(Vector3 middle) => Node.LocalPosition = middle - baseToCentre;

	public Vector3 CellCentre(int column, int row) =>
		new(area.Min.X + area.Size.X / Columns * (column - 0.5f), area.Min.Y + area.Size.Y / Rows * (row - 0.5f), area.Min.Z);

	public void StartMove()
	{
		StopMove();
		SetInitPos();
		MoveToNextPos();
	}

	public void StopMove() => destination = null;

	void MoveToNextPos()
	{
		// If the target fills more than half of the goal's width and height, there's no second position that it could move to.
		if (Columns * Rows < 2)
			return;
		currentArea = GetEdgePos();
		destination = GetVec3ByVec2(currentArea) - baseToCentre;
	}

	/// <summary>Moves the target. Called in every logic frame, so that the target stops while the round is paused.</summary>
	public void Move()
	{
		if (destination is not { } to)
			return;
		var (direction, step) = (to - Node.LocalPosition, moveSpeed * Time.DeltaTimeS);
		if (direction.Length() > step)
		{
			Node.LocalPosition += direction * (step / direction.Length());
			return;
		}
		Node.LocalPosition = to;
		MoveToNextPos();
	}

	/// <summary>
	/// Returns a new random cell for the target at the edge of the goal, in a different column and row than its current cell.
	/// </summary>
	public (int Column, int Row) GetEdgePos()
	{
		List<(int, int)> free = [];
		for (var i = 1; i <= Columns; i++)
			for (var j = 1; j <= Rows; j++)
				if ((Columns == 1 || i != currentArea.Column) && (Rows == 1 || j != currentArea.Row)
					&& (Columns > 1 && (i == 1 || i == Columns) || Rows > 1 && (j == 1 || j == Rows)))
					free.Add((i, j));
		return free.Count > 0 ? free[Chance.Game.Next(free.Count)] : (1, 1);
	}

	/// <summary>
	/// Returns the position of the target in one of the cells into which the goal is divided. The position is relative to the goal. In the
	/// outer cells, the target touches the edge of the goal.
	/// </summary>
	Vector3 GetVec3ByVec2((int Column, int Row) cell)
	{
		var at = CellCentre(cell.Column, cell.Row);
		var atSide = cell.Column == 1 || cell.Column == Columns;
		var atEnd = cell.Row == 1 || cell.Row == Rows;
		if (atSide)
			at.X = cell.Column == 1 ? area.Min.X + halfSize.X : area.Max.X - halfSize.X;
		if (atEnd && (!atSide || Columns > 1 && Rows > 1))
			at.Y = cell.Row == 1 ? area.Min.Y + halfSize.Y : area.Max.Y - halfSize.Y;
		return at;
	}

	// Hit

	public void Break()
	{
		foreach (var splinter in Splinters)
			splinter.Active = true;
		Node.Get<Animator>()?.Play(PveModels.Move);
		spinLeft = SpinTime;
	}

	/// <summary>Resets the rotation of the target after it was hit.</summary>
	public void ResetRotation()
	{
		if (spinLeft == 0)
			Node.LocalRotation = Quaternion.Identity;
	}

	/// <summary>Lets fifteen coins fly upwards and outwards from the target.</summary>
	public void SpawnCoin()
	{
		var round = 0f;
		for (var i = 0; i < CoinCount; i++, round += 360f / CoinCount)
		{
			if (PveModels.Spawn("coin") is not { } coin)
				return;
			round += Between(-5, 5);
			var (turn, up) = (round * MathF.PI / 180, Between(20, 45) * MathF.PI / 180);
			Vector3 direction = new(MathF.Sin(up) * MathF.Sin(turn), MathF.Cos(up), MathF.Sin(up) * MathF.Cos(turn));
			coin.Position = Node.Position + baseToCentre + direction * halfSize.X * 0.5f;
			coin.Euler = new(Between(0, 360), Between(0, 360), Between(0, 360));
			coins.Add((coin, direction * (5 + Between(-1, 1))));
		}

		static float Between(float from, float to) => from + (to - from) * Chance.Game.NextSingle();
	}

	protected override void OnUpdate()
	{
		if (Win_MatchMenu.IsRoundPaused)
			return;
		Node.Get<Animator>()?.Update(Clock.Delta);
		if (spinLeft > 0)
		{
			spinLeft = MathF.Max(0, spinLeft - Clock.Delta);
			Node.LocalRotation = Rotations.Around(Vector3.UnitY, spinLeft > 0 ? 360 * (SpinTime - spinLeft) : 180);
		}
		for (var i = 0; i < coins.Count; i++)
		{
			var (coin, speed) = coins[i];
			if (coin.Gone || !coin.Active)
				continue;
			speed.Y -= Gravity * Clock.Delta;
			coin.Position += speed * Clock.Delta;
			coin.Rotation = Rotations.Around(Vector3.UnitY, 540 * Clock.Delta) * coin.Rotation;
			coin.Active = coin.Position.Y >= 0;
			coins[i] = (coin, speed);
		}
	}

	protected override void OnDestroyed()
	{
		foreach (var (coin, _) in coins)
			coin.Live()?.Destroy();
	}
}
