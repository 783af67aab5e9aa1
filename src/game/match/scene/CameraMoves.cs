using Engine;

namespace ZT4.Client;

/// <summary>Gives the cameras their moves. The file tells them of a node "camera"; here each camera is its own.</summary>
static class CameraMoves
{
	const string File = "Scenes/cameras";

	static readonly Dictionary<string, string[]> Moves = new()
	{
		["ShootCamera"] = ["ShootCameraFadeIn", "LgReplay0", "LgReplay1", "LgReplay2", "LgReplay3", "LgReplay4"],
		["KeeperCamera"] = ["KeeperCameraFadeIn"],
		["PreviewCamera"] = ["StadiumPreview1", "StadiumPreview2"],
		["FreedomCamera"] = ["StFinish", "GkFinish"],
		["Back3DCamera"] = ["Cam_Stadium", "Cam_Equipment", "Cam_Equipment_ipad", "Cam_Profile"],
	};

	public static void Give(IEnumerable<Camera> cameras)
	{
		foreach (var camera in cameras)
			if (Moves.TryGetValue(camera.Node.Name, out var moves))
				Give(camera.Node, moves);
	}

	public static Animator Give(Node node, params string[] moves)
	{
		var animator = node.GetOrAdd<Animator>();
		node.GetOrAdd<SelfAnimator>();
		animator.SetClip("DefaultState", Still);
		foreach (var move in moves)
			animator.SetClip(move, Find(move) is { } clip ? clip with { Tracks = [.. clip.Tracks.Select(t => t with { Node = node.Name })] } : null);
		return animator;
	}

	static readonly Clip Still = new("DefaultState", 1, []);

	static Clip? Find(string name) => Assets.Load<GlbFile>(File)?.Clips.Find(c => c.Name == name);
}
