using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Renders a portrait with its own character and camera, far away from the rest of the scene. Both are only active while a portrait is
/// being rendered.
/// </summary>
sealed class PortraitStudio
{
	static readonly Part[] hiddenParts = [Part.Gloves, Part.Boots, Part.Shorts, Part.Armband, Part.Ball];

	readonly Node room;
	readonly Camera camera;
	readonly PortraitAvatar avatar = new("CharacterCustomization/Player/Prefab/player", "Bip01");
	readonly float[] hues = new float[(int)Part.Count];

	public PortraitStudio(int number, Node parent)
	{
		room = Node.Create("HSCommonPlayer", parent);
		// Rotate the portrait studio, so that the stadium's light shines on the character's face.
		room.SetPose(new(2000 + 20 * number, 0, 0), Rotations.FromEuler(0, 180, 0));
		var cameraNode = Node.Create("Camera", room);
		camera = cameraNode.Add<Camera>();
		(camera.FieldOfView, camera.Layers) = (17, [Layers.Model]);
		cameraNode.LocalPosition = new(0, 1.66f, 1.9f);
		cameraNode.LookAt(room.Position + new Vector3(0, 1.61f, 0));
		if (avatar.skeleton is not { } figure)
			return;
		figure.SetParent(room, keepWorldPose: false);
		figure.LocalRotation = Rotations.FromEuler(0, 14, 0);
		foreach (var shape in figure.Tree().Where(n => n.Name.StartsWith("col_", StringComparison.Ordinal)).ToArray())
			shape.Destroy();
		foreach (var hidden in new[] { "Dummy_clothdown", "Dummy_hand", "Dummy_boot", "Dummy_captain" })
			if (figure.Child(hidden) is { } anchor)
				anchor.Active = false;
		var animator = figure.Get<Animator>()!;
		animator.Play("idle");
		animator.Update(0);
	}

	/// <summary>Dresses the character and renders it to a texture at the end of this frame.</summary>
	/// <param name="isOpponent">Whether the portrait shows the opponent, who may need a different jersey</param>
	public void Draw(EquipedAppearanceData data, RenderTexture texture, bool isOpponent)
	{
		var appearances = new Appearance?[(int)Part.Count];
		var baseAppearance = new UsingBaseAppearance();
		baseAppearance.copyFromProto(data.BaseAppearanceDatas);
		EquipManager.Instance.GetPlayerAppearances(hues, null, [.. data.EquipDatas.Select(e => new EquipingData(e.Id, e.Rank, 0))], baseAppearance,
			[.. data.JerseyRecords], data.Male, appearances);
		hues[(int)Part.Jersey] = hues[(int)Part.Shorts] = 0;
		if (isOpponent)
			SecondKit.Choose(appearances, hues);
		foreach (var part in hiddenParts)
			appearances[(int)part] = null;
		room.Active = true;
		avatar.Build(appearances, hues, data.Male, true);
		foreach (var renderer in room.AllBelow<MeshRenderer>())
			renderer.Node.Layer = Layers.Model;
		camera.Target = texture;
	}

	public void Close() => room.Active = false;
}
