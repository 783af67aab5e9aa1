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

	readonly List<Vector3> drawnPoints = [];
	Vector2[] path = [];
	float time;

	/// <summary>The points of the swipe that the tutorial shows, as pixel offsets from the ball.</summary>
	public Vector2[] SwipePath { get; set; } = [];

	/// <summary>The point in the goal where a demonstrated dive ends, or null if the tutorial demonstrates a shot.</summary>
	[NoCopy]
	public Vector3? Target { get; set; }

	public Node? Hand { get; set; }

	public SwipeTrail? Trail { get; set; }

	protected override void OnEnabled()
	{
		if (path.Length == 0 && (Target != null || SwipePath.Length > 1))
			path = Smooth(Target == null ? SwipePath : [default, Vector2.UnitX]);
		time = 0;
		UpdatePose();
	}

	protected override void OnLateUpdate()
	{
		time = (time + Clock.RealDelta) % (DrawTime + RestTime);
		UpdatePose();
	}

	void UpdatePose()
	{
		if (path.Length == 0 || Canvas.Main is not { } canvas || Hand == null || Trail == null
			|| Ball.GetBall() is not { } ball || Player.GetKeeper() is not { } keeper
			|| CameraManager.Instance is not { ShootCamera: { } shootCamera, KeeperCamera: { } keeperCamera })
			return;
		var start = Target == null
			? ToScreen(shootCamera, ball.Node.Position)
			: ToScreen(keeperCamera, keeper.Node.Position + ChestHeight * Vector3.UnitY);
		var offset = Target is { } target ? ToScreen(keeperCamera, target) - start : default;
		var pathPosition = Tween.ApplyEase(Math.Min(1, time / DrawTime), Ease.InOut) * (path.Length - 1);
		drawnPoints.Clear();
		for (var i = 0; i <= (int)pathPosition; i++)
			drawnPoints.Add(ToWorld(path[i]));
		var (from, to) = (path[(int)pathPosition], path[Math.Min((int)pathPosition + 1, path.Length - 1)]);
		drawnPoints.Add(ToWorld(Vector2.Lerp(from, to, pathPosition % 1)));
		Trail.SetPoints(drawnPoints);
		Hand.Position = drawnPoints[^1];
		Hand.Get<CanvasGroup>()!.Alpha = Trail.Alpha = Math.Clamp((DrawTime + RestTime - time) / RestTime, 0, 1);

		Vector3 ToWorld(Vector2 point) =>
			canvas.ScreenToWorld(start + (Target == null ? point * Screen.Height / ReferenceHeight : point.X * offset));
	}

	static Vector2 ToScreen(Camera camera, Vector3 position) =>
		camera.WorldToScreen(position) is var screenPoint ? new(screenPoint.X, screenPoint.Y) : default;

	/// <summary>Returns evenly spaced points on a smooth curve through the given points.</summary>
	static Vector2[] Smooth(Vector2[] waypoints)
	{
		List<Vector2> finePoints = [];
		for (var i = 0; i + 1 < waypoints.Length; i++)
			for (var step = 0; step < SegmentsPerPoint; step++)
				finePoints.Add(Interpolate(waypoints[Math.Max(0, i - 1)], waypoints[i], waypoints[i + 1],
					waypoints[Math.Min(i + 2, waypoints.Length - 1)], (float)step / SegmentsPerPoint));
		finePoints.Add(waypoints[^1]);

		var length = finePoints.Zip(finePoints.Skip(1), Vector2.Distance).Sum();
		var evenPoints = new Vector2[finePoints.Count];
		var (segment, distance) = (0, 0f);
		for (var i = 0; i < evenPoints.Length; i++)
		{
			var targetDistance = length * i / (evenPoints.Length - 1);
			while (segment < finePoints.Count - 2
				&& distance + Vector2.Distance(finePoints[segment], finePoints[segment + 1]) is var nextDistance
				&& nextDistance < targetDistance)
				(segment, distance) = (segment + 1, nextDistance);
			evenPoints[i] = Vector2.Lerp(finePoints[segment], finePoints[segment + 1],
				Math.Clamp((targetDistance - distance) / Vector2.Distance(finePoints[segment], finePoints[segment + 1]), 0, 1));
		}
		return evenPoints;
	}

	static Vector2 Interpolate(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float t) =>
		(2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t * t + (3 * from - before - 3 * to + after) * t * t * t) / 2;
}
