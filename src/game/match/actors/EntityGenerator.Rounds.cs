using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Changes the players' gloves and the ball for each round. The keeper wears gloves, and the shooter's own ball is used.
partial class EntityGenerator
{
	static readonly Appearance beginnerGloves = new(Part.Gloves, "mesh_glovenormal", "glove_normal");

	Node? ball;
	Player? resetBallPlayer;
	Vector3 lastBallPos;
	string lastBallLayer = Layers.Default;

	/// <summary>Prepares a round in which the local player shoots.</summary>
	public void MyShootRound()
	{
		SetDefaultHander(true);
		if (Equip.CostumeCombinedPartAppearance(oppEquippedCostume, Part.Gloves) is { } gloves)
			OppPlayerWears(gloves);
		else if (EquipingDataHelper.GetEquipingData(oppEquippedDatas, Part.Gloves) is { id: not 0 } worn)
			OppPlayerGlovesOrBallChanged(worn.id, worn.dyeHue);
		else if (Game.Instance.IsBeginner)
			OppPlayerWears(beginnerGloves);
		else
			OppPlayerGlovesOrBallChanged(Equip.GetDefaultGlovesId());
		BuildMyBall();
	}

	/// <summary>Prepares a round in which the local player is the keeper.</summary>
	public void MyKeepRound()
	{
		SetDefaultHander(false);
		if (Equip.GetEquipedCostumeCombinedAppearance(Part.Gloves) is { } gloves)
			MyPlayerChanged(gloves);
		else if (Game.Instance.IsBeginner)
			MyPlayerChanged(beginnerGloves);
		else if (Equip.GetEquipmentWithPart(Part.Gloves) is { } worn)
			MyPlayerChangedEquip(worn.id);
		BuildOppBall();
	}

	/// <param name="id">The equipment id of the ball; 0 for the default ball</param>
	/// <param name="hue">The new hue of the ball in degrees; 0 keeps the original colours</param>
	public Node BuildBall(uint id, float hue = 0)
	{
		if (ball.Live() is { } old)
		{
			old.Get<PartBase>()?.OnRelease();
			old.Active = false;
			old.Destroy();
		}
		var appearance = id == 0 ? new(Part.Ball, "ball00", "ball00")
			: Equip.GetEquipment(id) is { } item ? Equip.GetAppearance(item.appearanceId)
			: null;
		return ball = BuildBall(appearance, hue);
	}

	public Node BuildBall(Appearance? appearance, float hue = 0)
	{
		appearance ??= new(Part.Ball, "ball", "ball00");
		var path = Appearance.GetModelPath(Part.Ball) + (appearance.GetModelResName(true)?[0] ?? "ball");
		var made = Assets.Spawn(path) ?? Assets.Spawn(Appearance.GetModelPath(Part.Ball) + "ball00") ?? Node.Create("ball");
		if (appearance.GetTextureResPath() is [var picture, ..])
			BuildAvatarCharacter.ReplaceTexture(made, Assets.Load<Texture>(picture) is { } plain ? Dye.Apply(plain, hue) : null);
		made.Name = Constants.BallModelName;
		if (PartScripts.Find(appearance.texture) is { } script)
			made.Add(new PartBase { filePath = script });
		return made;
	}

	public void BuildMyBall()
	{
		if (Ball.GetBall() is not { } match)
			return;
		match.ChangeModel(Equip.GetEquipedCostumeCombinedAppearance(Part.Ball) is { } costume ? BuildBall(costume)
			: Equip.GetEquipmentWithPart(Part.Ball) is { } worn ? BuildBall(worn.id, worn.DyeHue) : BuildBall(0), true);
	}

	public void BuildOppBall()
	{
		if (Ball.GetBall() is not { } match)
			return;
		var worn = oppBaseAppearance == null ? default : EquipingDataHelper.GetEquipingData(oppEquippedDatas, Part.Ball);
		var ball = Equip.CostumeCombinedPartAppearance(oppEquippedCostume, Part.Ball) is { } costume ? BuildBall(costume)
			: worn.id != 0 ? BuildBall(worn.id, worn.dyeHue)
			: BuildBall(Equip.GetDefaultBallId());
		match.ChangeModel(ball, true);
	}

	/// <summary>Puts the ball into a player's hand while their club profile is open.</summary>
	public void SetBallToPlayerDummy(Player player)
	{
		if (Ball.GetBall() is not { } match || player.GetModel()?.FindChildRecursive("Dummy_idle_ball") is not { } hand)
			return;
		// Save the ball's position before changing its model, because the change moves the ball.
		(resetBallPlayer, lastBallPos) = (player, match.Node.Position);
		if (player.IsOppPlayer())
			BuildOppBall();
		if (match.GetModel() is { } model)
			(lastBallLayer, model.Layer) = (model.Layer, Layers.Model);
		match.Node.SetParent(hand, keepWorldPose: false);
		match.Node.LocalPosition = Vector3.Zero;
	}

	public void ResetBallToPlayerDummy()
	{
		if (resetBallPlayer is not { } holder || Ball.GetBall() is not { } match)
			return;
		if (match.GetModel() is { } model)
			model.Layer = lastBallLayer;
		match.Node.SetParent(null);
		if (holder.IsOppPlayer())
			BuildMyBall();
		match.Node.Position = lastBallPos;
		resetBallPlayer = null;
	}
}
