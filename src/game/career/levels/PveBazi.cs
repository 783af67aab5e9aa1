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

	readonly List<(Node Node, Vector3 Velocity)> coins = [];
	(int Column, int Row) currentArea, initArea;

	/// <summary>The position to which the target is moving, or null.</summary>
	Vector3? destination;

	/// <summary>The area in which the target can be. It's relative to the goal, because the goal can be rotated.</summary>
	Bounds area;

	Vector3 halfSize;
	Vector3 baseToCentre;

	float moveSpeed = 0.5f, spinTimeLeft;

	public int Columns { get; private set; } = 1;

	public int Rows { get; private set; } = 1;

	/// <param name="goalInside">
	/// The inside of the goal, where the target can move, in world coordinates. Call this before a task rotates the goal
	/// </param>
	public void SetArea(Bounds goalInside)
	{
		var goalPosition = Node.Parent?.Position ?? Vector3.Zero;
		area = new(goalInside.Min - goalPosition, goalInside.Max - goalPosition);
		var bounds = Node.GetBelow<Collider>()?.WorldBounds ?? default;
		(halfSize, baseToCentre) = (bounds.Size / 2, bounds.Center - Node.Position);
		Columns = Math.Max(1, (int)(goalInside.Size.X / bounds.Size.X));
		Rows = Math.Max(1, (int)(goalInside.Size.Y / bounds.Size.Y));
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
	public void Place(Vector3 centre) => Node.LocalPosition = centre - baseToCentre;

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
		if (destination is not { } target)
			return;
		var (offset, step) = (target - Node.LocalPosition, moveSpeed * Time.DeltaTimeS);
		if (offset.Length() > step)
		{
			Node.LocalPosition += offset * (step / offset.Length());
			return;
		}
		Node.LocalPosition = target;
		MoveToNextPos();
	}

	/// <summary>
	/// Returns a new random cell for the target at the edge of the goal, in a different column and row than its current cell.
	/// </summary>
	public (int Column, int Row) GetEdgePos()
	{
		List<(int, int)> freeCells = [];
		for (var i = 1; i <= Columns; i++)
			for (var j = 1; j <= Rows; j++)
				if ((Columns == 1 || i != currentArea.Column) && (Rows == 1 || j != currentArea.Row)
					&& (Columns > 1 && (i == 1 || i == Columns) || Rows > 1 && (j == 1 || j == Rows)))
					freeCells.Add((i, j));
		return freeCells.Count > 0 ? freeCells[Chance.Game.Next(freeCells.Count)] : (1, 1);
	}

	/// <summary>
	/// Returns the position of the target in one of the cells into which the goal is divided. The position is relative to the goal. In the
	/// outer cells, the target touches the edge of the goal.
	/// </summary>
	Vector3 GetVec3ByVec2((int Column, int Row) cell)
	{
		var position = CellCentre(cell.Column, cell.Row);
		var isSideColumn = cell.Column == 1 || cell.Column == Columns;
		var isOuterRow = cell.Row == 1 || cell.Row == Rows;
		if (isSideColumn)
			position.X = cell.Column == 1 ? area.Min.X + halfSize.X : area.Max.X - halfSize.X;
		if (isOuterRow && (!isSideColumn || Columns > 1 && Rows > 1))
			position.Y = cell.Row == 1 ? area.Min.Y + halfSize.Y : area.Max.Y - halfSize.Y;
		return position;
	}

	// Hit

	public void Break()
	{
		foreach (var splinter in Splinters)
			splinter.Active = true;
		Node.Get<Animator>()?.Play(PveModels.MoveClip);
		spinTimeLeft = SpinTime;
	}

	/// <summary>Resets the rotation of the target after it was hit.</summary>
	public void ResetRotation()
	{
		if (spinTimeLeft == 0)
			Node.LocalRotation = Quaternion.Identity;
	}

	/// <summary>Lets fifteen coins fly upwards and outwards from the target.</summary>
	public void SpawnCoin()
	{
		var heading = 0f;
		for (var i = 0; i < CoinCount; i++, heading += 360f / CoinCount)
		{
			if (PveModels.Spawn("coin") is not { } coin)
				return;
			heading += RandomBetween(-5, 5);
			var (yaw, tilt) = (heading * MathF.PI / 180, RandomBetween(20, 45) * MathF.PI / 180);
			Vector3 direction = new(MathF.Sin(tilt) * MathF.Sin(yaw), MathF.Cos(tilt), MathF.Sin(tilt) * MathF.Cos(yaw));
			coin.Position = Node.Position + baseToCentre + direction * halfSize.X * 0.5f;
			coin.Euler = new(RandomBetween(0, 360), RandomBetween(0, 360), RandomBetween(0, 360));
			coins.Add((coin, direction * (5 + RandomBetween(-1, 1))));
		}

		static float RandomBetween(float min, float max) => min + (max - min) * Chance.Game.NextSingle();
	}

	protected override void OnUpdate()
	{
		if (Win_MatchMenu.IsRoundPaused)
			return;
		Node.Get<Animator>()?.Update(Clock.Delta);
		if (spinTimeLeft > 0)
		{
			spinTimeLeft = MathF.Max(0, spinTimeLeft - Clock.Delta);
			Node.LocalRotation = Rotations.Around(Vector3.UnitY, spinTimeLeft > 0 ? 360 * (SpinTime - spinTimeLeft) : 180);
		}
		for (var i = 0; i < coins.Count; i++)
		{
			var (coin, velocity) = coins[i];
			if (coin.Gone || !coin.Active)
				continue;
			velocity.Y -= Gravity * Clock.Delta;
			coin.Position += velocity * Clock.Delta;
			coin.Rotation = Rotations.Around(Vector3.UnitY, 540 * Clock.Delta) * coin.Rotation;
			coin.Active = coin.Position.Y >= 0;
			coins[i] = (coin, velocity);
		}
	}

	protected override void OnDestroyed()
	{
		foreach (var (coin, _) in coins)
			coin.Live()?.Destroy();
	}
}
