using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// Lets developers drag obstacles and targets in the level editor, and save their new positions.
partial class GW_PveDebugMode
{
	/// <summary>How close to an object the developer must click to drag it, relative to the height of the screen.</summary>
	const float GrabRadius = 0.07f;

	/// <summary>
	/// The height of the invisible handle by which developers drag an object in the level editor, in metres above the object's base.
	/// </summary>
	const float GrabHeight = 0.6f;

	/// <summary>
	/// The Z coordinate at which the level editor places new obstacles that don't move, in metres. They stand a few metres in front of the
	/// goal.
	/// </summary>
	const int NewBlockerDistance = 26;

	static (Func<Vector3> GetPosition, Action<Vector3> SetPosition)? dragged;

	static Camera? ShootCamera => CameraManager.Instance?.ShootCamera;

	static IEnumerable<(Func<Vector3> GetPosition, Action<Vector3> SetPosition)> Draggables
	{
		get
		{
			foreach (var obstacle in PVEServer.Obstacles)
				yield return (() => obstacle.Node.Position, obstacle.MoveTo);
			if (Career.CurrLevelInfo is { mode: PveMode.KnockDown } && Career.Target.NodeOnGround is { } target)
				yield return (() => target.Position, Career.Target.MoveTo);
		}
	}

	/// <summary>Returns the obstacle or target that the developer can drag from this position, or null.</summary>
	static (Func<Vector3> GetPosition, Action<Vector3> SetPosition)? DraggableAt(Vector2 press)
	{
		if (!PVEServer.DebugPanelIsOn() || ShootCamera is not { } camera || UIPointer.Hit(press) != null)
			return null;
		(Func<Vector3>, Action<Vector3>)? nearest = null;
		var nearestDistance = Screen.Height * GrabRadius;
		foreach (var draggable in Draggables)
		{
			var screenPosition = camera.WorldToScreen(draggable.GetPosition() + new Vector3(0, GrabHeight, 0));
			var distance = Vector2.Distance(press, new(screenPosition.X, screenPosition.Y));
			if (screenPosition.Z > 0 && distance < nearestDistance)
				(nearest, nearestDistance) = (draggable, distance);
		}
		return nearest;
	}

	/// <summary>Returns whether a click would drag an object in the level editor instead of starting a swipe.</summary>
	public static bool CanDrag(Vector2 press) => DraggableAt(press) != null;

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Pointer.Phase == PointerPhase.Began)
			dragged = DraggableAt(Pointer.Samples.FirstOrDefault(static s => s.Down, new(Pointer.Position, true, 0)).Position);
		if (dragged is not { } draggable)
			return;
		if (ShootCamera?.ScreenRay(Pointer.Position) is { } ray && ray.Direction.Y < 0)
		{
			var position = draggable.GetPosition();
			var ground = ray.Origin + ray.Direction * ((position.Y - ray.Origin.Y) / ray.Direction.Y);
			draggable.SetPosition(ground with { Y = position.Y });
		}
		if (Pointer.Phase is PointerPhase.Ended or PointerPhase.None)
			dragged = null;
	}

	static string FormatPosition(Vector3 position) =>
		string.Create(CultureInfo.InvariantCulture, $"pos:{position.X:f2}/{position.Y:f2}/{position.Z:f2}");

	static void WriteScene(string[] row)
	{
		var mode = Career.CurrLevelInfo?.mode;
		var scene = string.Join(';', PVEServer.Obstacles.Select(static o => o.Moves
			? string.Create(CultureInfo.InvariantCulture, $"type:{o.type},{FormatPosition(o.PathStart)},speed:{o.MoveSpeed:f2}")
			: $"type:{o.type},{FormatPosition(o.Node.Position)}"));
		if (mode == PveMode.Blocked)
			Career.SetContent(row, "Param", scene);
		else if (scene.Length > 0 && FindOrReserveBlockersHeader(row) is { } header)
			Career.SetContent(row, header, scene);
		if (mode != PveMode.KnockDown || Career.Target.NodeOnGround is not { } target)
			return;
		var otherParams = Career.GetContent(row, "Param").Split(',')
			.Where(static i => i.Length > 0 && !i.StartsWith("pos:", StringComparison.Ordinal));
		Career.SetContent(row, "Param", string.Join(',', [.. otherParams, FormatPosition(target.Position)]));
	}
}
