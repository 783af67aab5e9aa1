using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Adds animations to the cameras. The animation file calls every camera "camera", so the animations are copied and renamed for each one.
/// </summary>
static class CameraMoves
{
	public const string Shake = "KeeperCameraShake";

	const string CameraFile = "Scenes/cameras";

	static readonly Dictionary<string, string[]> Moves = new()
	{
		["ShootCamera"] = ["ShootCameraFadeIn", "LgReplay0", "LgReplay1", "LgReplay2", "LgReplay3", "LgReplay4"],
		["KeeperCamera"] = ["KeeperCameraFadeIn"],
		["PreviewCamera"] = ["StadiumPreview1", "StadiumPreview2"],
		["FreedomCamera"] = ["StFinish", "GkFinish"],
		["Back3DCamera"] = ["Cam_Stadium", "Cam_Equipment", "Cam_Equipment_ipad", "Cam_Look", "Cam_Profile"],
	};

	public static void AddAnimations(IEnumerable<Camera> cameras)
	{
		foreach (var camera in cameras)
			if (Moves.TryGetValue(camera.Node.Name, out var moves))
			{
				var animator = AddAnimations(camera.Node, moves);
				animator.SetClip("Default", animator.GetClip(moves[0]) is { } first ? FirstFrameOf(first) : EmptyClip);
			}
	}

	public static Animator AddAnimations(Node node, params string[] moves)
	{
		var animator = node.GetOrAdd<Animator>();
		node.GetOrAdd<SelfAnimator>();
		animator.SetClip("DefaultState", EmptyClip);
		foreach (var move in moves)
			animator.SetClip(move, FindClip(move) is { } clip
				? clip with { Tracks = [.. clip.Tracks.Select(t => t with { Node = node.Name })] }
				: null);
		return animator;
	}

	/// <summary>
	/// Adds the animation that shakes the keeper's camera when a hard shot goes in. The animation file only contains offsets, which are added
	/// to the camera's current position and rotation.
	/// </summary>
	public static Animator AddShake(Node mount)
	{
		var animator = AddAnimations(mount);
		var (position, rotation) = (mount.LocalPosition, mount.LocalRotation);
		if (FindClip(Shake) is { } clip)
			animator.SetClip(Shake, clip with
			{
				Tracks = [.. clip.Tracks.Select(t => t with { Node = mount.Name, Values = ToMountSpace(t, position, rotation) })],
			});
		return animator;
	}

	static float[] ToMountSpace(Track track, Vector3 position, Quaternion rotation)
	{
		var values = (float[])track.Values.Clone();
		for (var i = 0; track.Kind == TrackKind.Position && i < values.Length; i += 3)
			(position + Vector3.Transform(new(values[i], values[i + 1], values[i + 2]), rotation)).CopyTo(values, i);
		for (var i = 0; track.Kind == TrackKind.Rotation && i < values.Length; i += 4)
		{
			var q = rotation * new Quaternion(values[i], values[i + 1], values[i + 2], values[i + 3]);
			(values[i], values[i + 1], values[i + 2], values[i + 3]) = (q.X, q.Y, q.Z, q.W);
		}
		return values;
	}

	/// <summary>Returns an animation that only contains the first frame of another one, to move a camera back to its start position.</summary>
	static Clip FirstFrameOf(Clip move) =>
		new("Default", 1, [.. move.Tracks.Select(t => t with { Times = [0], Values = t.Values[..(t.Values.Length / t.Times.Length)] })]);

	static readonly Clip EmptyClip = new("DefaultState", 1, []);

	static Clip? FindClip(string name) => Assets.Load<GlbFile>(CameraFile)?.Clips.Find(c => c.Name == name);
}
