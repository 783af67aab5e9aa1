using System.Globalization;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>What a player notices of the scene and of how both sides play: what is drawn, where, how large and in which colour, by which cameras, and the tuning values.</summary>
sealed class SceneSnapshot
{
	/// <summary>The crowd waves its flags wherever it sits.</summary>
	const string Crowd = "FlagRoot/";

	/// <summary>Each is somebody else, with clothes and a strength of his own.</summary>
	const string Opponent = "OppPlayer";

	/// <summary>These move, or follow the ball, which lies at another spot in each round.</summary>
	static readonly string[] moving = ["Ball/", "MyPlayer/", "ShootCameraRotatePivot/", "Logic/Cameras/", "GameDesign/DummyKeeperCamera/", "GameDesign/Goal/PVE_"];

	/// <summary>Whoever has had a round in this match is tired.</summary>
	static readonly string[] tired = ["my TiredValueMatch", "the other one's TiredValueMatch", "the other one's ArrowSwingSpeed"];

	/// <summary>Far below the grass waits who is not needed.</summary>
	const float OutOfSight = -50;

	readonly Dictionary<string, string> seen = [], tuning = [];

	/// <param name="tuned">somebody plays, by the tuning values</param>
	public SceneSnapshot(bool tuned)
	{
		foreach (var mesh in World.All<MeshRenderer>().Where(static m => m is { Active: true, Visible: true, Colour.A: > 0 } && m.Node.Position.Y > OutOfSight && !m.Node.Path.StartsWith(Crowd)))
			if (mesh.Node.Path.StartsWith(Opponent))
				seen[Opponent] = $"scale {Player.GetOppPlayer()!.GetModel()!.Scale:0.00}";
			else
				Add(mesh.Node, $"colour {mesh.Colour.Vector:0.00} glow {mesh.Glow:0.00} {string.Join(' ', mesh.Colours.Select(static c => $"{c.Key} {c.Value.Vector:0.00}").Order())}");
		foreach (var camera in World.All<Camera>().Where(static c => c.Active))
			Add(camera.Node, $"angle {camera.FieldOfView:0.0} depth {camera.Depth} blur {camera.Blur:0.0} {camera.BlursStadium} layers {(camera.Layers == null ? "all" : string.Join(' ', camera.Layers.Order()))}");
		if (!tuned)
			return;

		// So both are equally good in every match.
		Player.GetOppPlayer()!.ApplyAttributes(DataCenter.Instance.MyAttributes, GameConfigurations.Instance.SetOppBaseConfig, true);
		foreach (var (side, values) in new[] { ("my", GameConfigurations.Instance.GetMyParameters()), ("the other one's", GameConfigurations.Instance.GetOppParameters()) })
			foreach (var (name, value) in values)
				tuning.Add($"{side} {name}", Convert.ToString(value, CultureInfo.InvariantCulture)!);
	}

	void Add(Node node, string looks)
	{
		var path = node.Path;
		var place = Array.Exists(moving, path.StartsWith) ? "" : $"at {node.Position:0.0} ";
		var name = path;
		for (var i = 2; !seen.TryAdd(name, $"{place}scale {node.Scale:0.00} {looks}"); i++)
			name = $"{path} {i}";
	}

	/// <summary>Skills that were used add values of their own, which nobody else reads.</summary>
	public IEnumerable<string> DifferencesFrom(SceneSnapshot fresh) =>
	[
		.. Differences(seen, fresh.seen, seen.Keys.Union(fresh.seen.Keys)),
		.. Differences(tuning, fresh.tuning, tuning.Keys.Intersect(fresh.tuning.Keys).Except(tired)),
	];

	static IEnumerable<string> Differences(Dictionary<string, string> now, Dictionary<string, string> fresh, IEnumerable<string> names) =>
		names.Where(n => now.GetValueOrDefault(n) != fresh.GetValueOrDefault(n)).Select(n => $"{n}: {now.GetValueOrDefault(n, "not there")}, else {fresh.GetValueOrDefault(n, "not there")}");
}
