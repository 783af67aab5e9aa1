using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A hand that repeatedly demonstrates a swipe. For a shot, the hand follows a path that starts at the ball. For a dive, it moves from the
/// keeper to a point in the goal.
/// </summary>
public sealed class SwipeHint : Component
{
	const float DrawTime = 1.2f, RestTime = 0.4f;

	/// <summary>The window height for which the path of the demonstrated swipe is defined, in pixels.</summary>
	const float ReferenceHeight = 720;

	/// <summary>How many segments are drawn between two points of the demonstrated swipe.</summary>
	const int SegmentsPerPoint = 12;

	/// <summary>The height of the keeper's chest, where the demonstrated swipe starts, in metres.</summary>
	const float ChestHeight = 1.2f;

	readonly List<Vector3> drawn = [];
	Vector2[] line = [];
	float time;

	/// <summary>The points of the swipe that the tutorial shows, as pixel offsets from the ball.</summary>
	public Vector2[] Way { get; set; } = [];

	/// <summary>The point in the goal where a demonstrated dive ends, or null if the tutorial demonstrates a shot.</summary>
	[NoCopy]
	public Vector3? Target { get; set; }

	public Node? Hand { get; set; }

	public SwipeTrail? Trail { get; set; }

	protected override void OnEnabled()
	{
		if (line.Length == 0 && (Target != null || Way.Length > 1))
			line = Smooth(Target == null ? Way : [default, Vector2.UnitX]);
		time = 0;
		Pose();
	}

	protected override void OnLateUpdate()
	{
		time = (time + Clock.RealDelta) % (DrawTime + RestTime);
		Pose();
	}

	void Pose()
	{
		if (line.Length == 0 || Canvas.Main is not { } canvas || Hand == null || Trail == null
			|| Ball.GetBall() is not { } ball || Player.GetKeeper() is not { } keeper
			|| CameraManager.Instance is not { ShootCamera: { } shooter, KeeperCamera: { } goal })
			return;
		var start = Target == null ? ToScreen(shooter, ball.Node.Position) : ToScreen(goal, keeper.Node.Position + ChestHeight * Vector3.UnitY);
		var offset = Target is { } target ? ToScreen(goal, target) - start : default;
		var done = Tween.ApplyEase(Math.Min(1, time / DrawTime), Ease.InOut) * (line.Length - 1);
		drawn.Clear();
		for (var i = 0; i <= (int)done; i++)
			drawn.Add(Place(line[i]));
		drawn.Add(Place(Vector2.Lerp(line[(int)done], line[Math.Min((int)done + 1, line.Length - 1)], done % 1)));
		Trail.SetPoints(drawn);
		Hand.Position = drawn[^1];
		Hand.Get<CanvasGroup>()!.Alpha = Trail.Alpha = Math.Clamp((DrawTime + RestTime - time) / RestTime, 0, 1);

		Vector3 Place(Vector2 at) => canvas.ScreenToWorld(start + (Target == null ? at * Screen.Height / ReferenceHeight : at.X * offset));
	}

	static Vector2 ToScreen(Camera camera, Vector3 place) => camera.WorldToScreen(place) is var at ? new(at.X, at.Y) : default;

	/// <summary>Returns evenly spaced points on a smooth curve through the given points.</summary>
	static Vector2[] Smooth(Vector2[] way)
	{
		List<Vector2> fine = [];
		for (var i = 0; i + 1 < way.Length; i++)
			for (var step = 0; step < SegmentsPerPoint; step++)
				fine.Add(Between(way[Math.Max(0, i - 1)], way[i], way[i + 1], way[Math.Min(i + 2, way.Length - 1)], (float)step / SegmentsPerPoint));
		fine.Add(way[^1]);

		var length = fine.Zip(fine.Skip(1), Vector2.Distance).Sum();
		var even = new Vector2[fine.Count];
		var (piece, gone) = (0, 0f);
		for (var i = 0; i < even.Length; i++)
		{
			var wanted = length * i / (even.Length - 1);
			while (piece < fine.Count - 2 && gone + Vector2.Distance(fine[piece], fine[piece + 1]) is var next && next < wanted)
				(piece, gone) = (piece + 1, next);
			even[i] = Vector2.Lerp(fine[piece], fine[piece + 1], Math.Clamp((wanted - gone) / Vector2.Distance(fine[piece], fine[piece + 1]), 0, 1));
		}
		return even;
	}

	static Vector2 Between(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float t) =>
		(2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t * t + (3 * from - before - 3 * to + after) * t * t * t) / 2;
}
