using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Changes the players' gloves and the ball for each round. The keeper wears gloves, and the shooter's own ball is used.
partial class EntityGenerator
{
	static readonly Appearance beginnerGloves = new(Part.Gloves, "mesh_glovenormal", "glove_normal");

	Node? ballModel;
	Player? resetBallPlayer;
	Vector3 lastBallPos;
	string lastBallLayer = Layers.Default;

	/// <summary>Prepares a round in which the local player shoots.</summary>
	public void MyShootRound()
	{
		SetDefaultHander(true);
		if (Equip.CostumeCombinedPartAppearance(oppEquippedCostume, Part.Gloves) is { } gloves)
			DressOpponent(gloves);
		else if (EquipingDataHelper.GetEquipingData(oppEquippedDatas, Part.Gloves) is { id: not 0 } worn)
			OppPlayerGlovesOrBallChanged(worn.id, worn.dyeHue);
		else if (Game.Instance.IsBeginner)
			DressOpponent(beginnerGloves);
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
		if (ballModel.Live() is { } old)
		{
			old.Get<PartBase>()?.OnRelease();
			old.Active = false;
			old.Destroy();
		}
		var appearance = id == 0 ? new(Part.Ball, "ball00", "ball00")
			: Equip.GetEquipment(id) is { } item ? Equip.GetAppearance(item.appearanceId)
			: null;
		return ballModel = BuildBall(appearance, hue);
	}

	public Node BuildBall(Appearance? appearance, float hue = 0)
	{
		appearance ??= new(Part.Ball, "ball", "ball00");
		var path = Appearance.GetModelPath(Part.Ball) + (appearance.GetModelResName(true)?[0] ?? "ball");
		var newBall = Assets.Spawn(path) ?? Assets.Spawn(Appearance.GetModelPath(Part.Ball) + "ball00") ?? Node.Create("ball");
		if (appearance.GetTextureResPath() is [var texturePath, ..])
			BuildAvatarCharacter.ReplaceTexture(newBall,
				Assets.Load<Texture>(texturePath) is { } original ? Dye.Apply(original, hue) : null);
		newBall.Name = Constants.BallModelName;
		if (PartScripts.Find(appearance.texture) is { } script)
			newBall.Add(new PartBase { filePath = script });
		return newBall;
	}

	public void BuildMyBall()
	{
		if (Ball.GetBall() is not { } matchBall)
			return;
		matchBall.ChangeModel(Equip.GetEquipedCostumeCombinedAppearance(Part.Ball) is { } costume ? BuildBall(costume)
			: Equip.GetEquipmentWithPart(Part.Ball) is { } worn ? BuildBall(worn.id, worn.DyeHue) : BuildBall(0), true);
	}

	public void BuildOppBall()
	{
		if (Ball.GetBall() is not { } matchBall)
			return;
		var worn = oppBaseAppearance == null ? default : EquipingDataHelper.GetEquipingData(oppEquippedDatas, Part.Ball);
		var ball = Equip.CostumeCombinedPartAppearance(oppEquippedCostume, Part.Ball) is { } costume ? BuildBall(costume)
			: worn.id != 0 ? BuildBall(worn.id, worn.dyeHue)
			: BuildBall(Equip.GetDefaultBallId());
		matchBall.ChangeModel(ball, true);
	}

	/// <summary>Puts the ball into a player's hand while their club profile is open.</summary>
	public void SetBallToPlayerDummy(Player player)
	{
		if (Ball.GetBall() is not { } matchBall || player.GetModel()?.FindChildRecursive("Dummy_idle_ball") is not { } hand)
			return;
		// Save the ball's position before changing its model, because the change moves the ball.
		(resetBallPlayer, lastBallPos) = (player, matchBall.Node.Position);
		if (player.IsOppPlayer())
			BuildOppBall();
		if (matchBall.GetModel() is { } model)
			(lastBallLayer, model.Layer) = (model.Layer, Layers.Model);
		matchBall.Node.SetParent(hand, keepWorldPose: false);
		matchBall.Node.LocalPosition = Vector3.Zero;
	}

	public void ResetBallToPlayerDummy()
	{
		if (resetBallPlayer is not { } holder || Ball.GetBall() is not { } matchBall)
			return;
		if (matchBall.GetModel() is { } model)
			model.Layer = lastBallLayer;
		matchBall.Node.SetParent(null);
		if (holder.IsOppPlayer())
			BuildMyBall();
		matchBall.Node.Position = lastBallPos;
		resetBallPlayer = null;
	}
}
