using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>Shows the wind of the round: its speed, an arrow in its direction as seen by the camera, and drifting leaves.</summary>
public sealed class VC_wind : ViewComponetBase
{
	/// <summary>How far from the camera the drifting leaves appear, in metres.</summary>
	const float LeafDistance = 3.6f;

	/// <summary>
	/// In a headwind, the leaves drift towards the camera. They start this much further away, in metres, so that they don't cover the goal.
	/// </summary>
	const float HeadwindDistance = 4;

	/// <summary>The cross over the wind arrow while a skill makes the ball ignore the wind.</summary>
	Node? windOff;

	Node? wind, windImage, windParticle, usualParent;

	/// <summary>The parent node of the wind display in career mode, where the task board covers its usual place.</summary>
	public Node? CareerPlace { get; set; }

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		var view = Node;
		while (view.Parent != null && !view.Name.StartsWith("gameview", StringComparison.OrdinalIgnoreCase))
			view = view.Parent;
		wind = view.FindChildRecursive("WindBg");
		windImage = view.FindChildRecursive("WindImage");
		windOff = view.FindChildRecursive("WindOff");
		if (windImage == null || wind == null)
			return;
		usualParent ??= Node.Parent;
		Node.SetParent(Game.Instance.GameType == GAME_TYPE.GAME_PVE ? CareerPlace ?? usualParent : usualParent, keepWorldPose: false);

		var court = EntityManager.Instance.GetEntity(Etype.Court) as Court;
		Write("WindTitleText", TextManager.Instance[Texts.Wind]);
		var speedText = (court?.GetDisplayWind() ?? 0).ToString("F1", TextManager.Instance.Numbers);
		Write("WindValueText", TextManager.Instance.Fill(Texts.KilometresPerHour, speedText));
		var hasWind = DebugViewManagaer.Instance.ShowWind && Game.Instance.myWindDirection != default;
		wind.Active = windImage.Active = hasWind;
		if (hasWind)
			StartParticles();
	}

	void Write(string name, string text)
	{
		if (windImage?.Parent?.Get<Text>(name) is { } found)
			found.Value = text;
	}

	void StartParticles()
	{
		var camera = CameraManager.Instance!.GetCamera(myPlayer!.IsKeeper ? CameraType.KeeperCamera : CameraType.ShootCamera);
		if (camera == null || ResourceManager.Instance.Load<Node>("Effects/package/MyWind")?.Copy(camera.Node) is not { } particles)
			return;
		windParticle = particles;
		particles.Name = "windParticle";
		var windDirection = Vector3.Normalize(Game.Instance.myWindDirection);
		var headwind = MathF.Max(0, -Vector3.Dot(camera.Node.Forward, windDirection));
		particles.Position = camera.Node.Position + camera.Node.Forward * (LeafDistance + HeadwindDistance * headwind);
		particles.Forward = windDirection;
	}

	/// <summary>Turns the arrow when the camera moves.</summary>
	public override void OnRenderUpdate()
	{
		var windDirection = Game.Instance.myWindDirection;
		windOff.SetShown(SkillManager.Instance.IsUsingSkill(SkillName.IgnoreWindBall));
		if (windImage is not { Active: true } || windDirection == default || CameraManager.Instance!.CurrentCamera is not { } camera)
			return;
		Vector3 right = CoordinateSysExt.ResetY(camera.Node.Right), forward = CoordinateSysExt.ResetY(camera.Node.Forward);
		var degrees = MathF.Atan2(Vector3.Dot(windDirection, forward), Vector3.Dot(windDirection, right)) * 180 / MathF.PI;
		windImage.LocalEuler = new(0, 0, degrees);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (wind == null || message is not ClientInnerMsg inner)
			return;
		// Hide the wind indicator to make space for the result text. In career mode, keep it visible, because the next ball may follow
		// immediately.
		var isDecided = inner.OpCode() == OPCODE_GAME.MsgLocalGetGoalResult && Game.Instance.GameType != GAME_TYPE.GAME_PVE;
		if (isDecided || inner.OpCode() == OPCODE_GAME.MsgShooterStartRun && inner.Get<bool>("replay"))
			wind.Active = false;
	}

	public override void OnClose()
	{
		base.OnClose();
		if (wind != null)
			wind.Active = false;
		windParticle.Live()?.Destroy();
		windParticle = null;
	}
}
