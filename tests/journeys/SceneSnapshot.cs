using System.Globalization;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Records the visible scene and the tuning values of both players, so that they can be compared with another game.</summary>
sealed class SceneSnapshot
{
	/// <summary>The flags in the crowd aren't compared, because they appear at random places.</summary>
	const string FlagsPath = "FlagRoot/";

	/// <summary>Compare only the scale of the opponent's model, because each opponent has different clothes and attributes.</summary>
	const string OpponentPath = "OppPlayer";

	/// <summary>Nodes that move or follow the ball. Their positions aren't compared.</summary>
	static readonly string[] movingNodes = ["Ball/", "MyPlayer/", "ShootCameraRotatePivot/", "Logic/Cameras/",
		"GameDesign/DummyKeeperCamera/", "GameDesign/Goal/PVE_"];

	/// <summary>Tuning values that change when players get tired. They aren't compared.</summary>
	static readonly string[] fatigueValues = ["my TiredValueMatch", "the opponent's TiredValueMatch", "the opponent's ArrowSwingSpeed"];

	/// <summary>Unused nodes are parked below this height, in metres. They aren't compared.</summary>
	const float OutOfSight = -50;

	readonly Dictionary<string, string> nodes = [], tuning = [];

	/// <param name="withTuning">Whether to record the tuning values, too</param>
	public SceneSnapshot(bool withTuning)
	{
		foreach (var mesh in World.All<MeshRenderer>().Where(static m => m is { Active: true, Visible: true, Colour.A: > 0 }
			&& m.Node.Position.Y > OutOfSight && !m.Node.Path.StartsWith(FlagsPath)))
			if (mesh.Node.Path.StartsWith(OpponentPath))
				nodes[OpponentPath] = $"scale {Player.GetOppPlayer()!.GetModel()!.Scale:0.00}";
			else
				Add(mesh.Node, $"colour {mesh.Colour.Vector:0.00} glow {mesh.Glow:0.00} "
					+ string.Join(' ', mesh.Colours.Select(static c => $"{c.Key} {c.Value.Vector:0.00}").Order()));
		foreach (var camera in World.All<Camera>().Where(static c => c.Active))
			Add(camera.Node, $"angle {camera.FieldOfView:0.0} depth {camera.Depth} blur {camera.Blur:0.0} {camera.BlursStadium} "
				+ $"layers {(camera.Layers == null ? "all" : string.Join(' ', camera.Layers.Order()))}");
		if (!withTuning)
			return;

		// Give the opponent the local player's attributes, so that they are the same in every match.
		Player.GetOppPlayer()!.ApplyAttributes(DataCenter.Instance.MyAttributes, GameConfigurations.Instance.SetOppBaseConfig, true);
		foreach (var (side, values) in new[]
		{
			("my", GameConfigurations.Instance.GetMyParameters()),
			("the opponent's", GameConfigurations.Instance.GetOppParameters())
		})
			foreach (var (name, value) in values)
				tuning.Add($"{side} {name}", Convert.ToString(value, CultureInfo.InvariantCulture)!);
	}

	void Add(Node node, string appearance)
	{
		var path = node.Path;
		var position = Array.Exists(movingNodes, path.StartsWith) ? "" : $"at {node.Position:0.0} ";
		var name = path;
		for (var i = 2; !nodes.TryAdd(name, $"{position}scale {node.Scale:0.00} {appearance}"); i++)
			name = $"{path} {i}";
	}

	/// <summary>
	/// Returns the differences from a game that has just started. Tuning values that exist in only one of the games are ignored, because
	/// skills add their own.
	/// </summary>
	public IEnumerable<string> DifferencesFrom(SceneSnapshot newGame) =>
	[
		.. Differences(nodes, newGame.nodes, nodes.Keys.Union(newGame.nodes.Keys)),
		.. Differences(tuning, newGame.tuning, tuning.Keys.Intersect(newGame.tuning.Keys).Except(fatigueValues)),
	];

	static IEnumerable<string> Differences(Dictionary<string, string> now, Dictionary<string, string> newGame, IEnumerable<string> names) =>
		names.Where(n => now.GetValueOrDefault(n) != newGame.GetValueOrDefault(n))
			.Select(n => $"{n}: {now.GetValueOrDefault(n, "missing")}, expected {newGame.GetValueOrDefault(n, "missing")}");
}
