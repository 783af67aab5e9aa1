/*
 * Shows another player's card at once, then requests their outfit and adds a 3D figure when the
 * EquipedAppearanceData arrives. The figure uses the shared opponent model and camera, which
 * renders into a texture for PlayerImage. ShowFigure changes both and stores the steps that undo
 * this in restoreCamera, which OnClose runs. Members of the same club may also get up to three
 * buttons, whose actions come from MemberActions and are sent after a confirmation.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The profile of another player. The president and vice presidents of a club can also manage its members here, for example remove them.
/// </summary>
public sealed class Win_ClubMemberInfo : UIWindowBase
{
	/// <summary>The position of the camera that renders the player's model, relative to the player.</summary>
	static readonly Vector3 viewpoint = new(0.02f, 0.82f, 3.57f);

	const float FieldOfView = 42, PlatformSize = 0.85f;

	uint playerId;
	/// <summary>
	/// Set only while the figure is shown. It serves both as the undo step and as the sign that the
	/// camera is already in use by this window.
	/// </summary>
	Action? restoreCamera;

	public static void Open(PlayerDetailedInfoMsg player, bool readOnly) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ClubMemberInfo, [player, readOnly]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		// The picture and the rating stay hidden until ShowFigure succeeds, so the card works
		// without them if no outfit arrives.
		Node.FindChildRecursive("PlayerImage")!.Active = Node.FindChildRecursive("Attribute")!.Active = false;
		if (paras.Get<PlayerDetailedInfoMsg>(0)?.DetailedInfo is not { } player)
			return;
		playerId = player.UserId;
		PlayerCard.Show(Node, player, player.PlayerLevel);
		PlayerCard.LinkClub(Node, player.ClubData?.ClubId ?? 0);
		ShowActions(player, paras.Length > 1 && paras.Get<bool>(1));
		Game.Instance.SendExternalMsg(new EquipedAppearanceData { UserId = playerId });
	}

	void ShowActions(PlayerDetailedInfo player, bool isApplicant)
	{
		var data = DataCenter.Instance;
		List<(string Name, string Icon, string Question, IMessage Request)> actions = [];
		// Both players must be in the same club. If the local player's club is unknown, the right
		// side is null, the comparison is false and no actions are offered.
		if (!isApplicant && player.ClubData is { } club && club.ClubId == data.Login.myClubDataMsg?.Club?.ClubId)
			actions = MemberActions.Of(player, data.Login.myPlayerProperty, club.ClubJobPos);
		string[] buttonNames = ["FirstBtn", "SecondBtn", "ThirdBtn"];
		for (var i = 0; i < buttonNames.Length; i++)
		{
			// Unused buttons are hidden: with one action, only FirstBtn appears. Actions after the
			// third would not be shown.
			this.SetShown(buttonNames[i], i < actions.Count);
			if (i >= actions.Count)
				continue;
			// These variables are new in each pass, so each button's handler keeps its own
			// question and request.
			var (name, icon, question, request) = actions[i];
			var button = this.SetButton(buttonNames[i], TextManager.Instance[name],
				() => ConfirmBox.Ask(TextManager.Instance[question], TextManager.Instance[name], () => Send(request)))!;
			button.Node.SetSprite("Icon", "UI/Club/" + icon);
		}

		void Send(IMessage request)
		{
			Game.Instance.SendExternalMsg(request);
			CloseWindow();
		}
	}

	public override void ReciveMessage(IMessage message)
	{
		// The id is compared because an outfit may belong to a different player than the one whose
		// profile is open.
		if (message is EquipedAppearanceData looks && looks.UserId == playerId)
			ShowFigure(looks);
	}

	/// <summary>Shows a 3D model of the player whose profile is open, in their current outfit.</summary>
	void ShowFigure(EquipedAppearanceData looks)
	{
		// A second outfit is ignored while the figure is shown; otherwise the altered camera
		// settings would be saved as the old ones and never undone. OppPlayer comes last in the
		// condition, so it's only called once the opponent and camera are known to exist.
		if (restoreCamera != null || Player.GetOppPlayer() is not { } opponent || CameraManager.Instance is not { } cameras
			|| cameras.GetCamera(CameraManager.CameraType.OppPlayerCamera) is not { } camera
			|| EntityGenerator.Instance.OppPlayer(looks, showGloves: true, avoidKitClash: false) == null)
			return;
		EntityGenerator.Instance.SetBallToPlayerDummy(opponent);
		var animations = AnimationManager.Instance;
		animations.SetUpdateOppAnimation(true);
		if (opponent.GetModel() is not { } model)
			return;
		model.Active = true;
		var platform = ResourceManager.Instance.Load<Node>("platform")?.Copy(model);
		platform?.LocalScale *= PlatformSize;
		SetLayer(model, Layers.Model);
		opponent.SetAnimationClip(AnimationId.IdleWithBallNew);

		// The settings must be read before the lines below overwrite them, because restoreCamera
		// puts back exactly these values.
		var (oldPosition, oldFieldOfView, oldLayers, oldTarget) =
			(camera.Node.LocalPosition, camera.FieldOfView, camera.Layers, camera.Target);
		camera.Node.LocalPosition = viewpoint;
		// Turns the model towards the camera without tilting it. If the camera looks along (0,
		// -0.2, -1), the target is the model's position plus (0, 0, 1), at the model's own height.
		model.LookAt(model.Position - camera.Node.Forward with { Y = 0 });
		(camera.FieldOfView, camera.Layers, camera.Target) = (FieldOfView, [Layers.Model], cameras.oppPlayerCmaTexture);
		cameras.OpenCamera(CameraManager.CameraType.OppPlayerCamera);
		Node.Get<RawImage>("PlayerImage")!.Texture = cameras.oppPlayerCmaTexture;
		Node.FindChildRecursive("PlayerImage")!.Active = Node.FindChildRecursive("Attribute")!.Active = true;
		// A fifth of TotalAttr, with one decimal: 412 appears as 82.4.
		this.SetText("AttributeText", string.Create(TextManager.Instance.Numbers, $"{looks.TotalAttr / 5f:N1}"));

		restoreCamera = () =>
		{
			animations.SetUpdateOppAnimation(false);
			cameras.CloseCamera(CameraManager.CameraType.OppPlayerCamera);
			camera.Node.LocalPosition = oldPosition;
			(camera.FieldOfView, camera.Layers, camera.Target) = (oldFieldOfView, oldLayers, oldTarget);
			platform?.Destroy();
			SetLayer(model, "Default");
			opponent.SetAnimationClip(AnimationId.IdelMale1);
			EntityGenerator.Instance.ResetBallToPlayerDummy();
		};
	}

	static void SetLayer(Node model, string layer)
	{
		foreach (var node in model.Tree())
			node.Layer = layer;
	}

	public override void OnClose()
	{
		base.OnClose();
		// Nothing needs undoing if the figure never appeared. Clearing the field keeps the undo
		// step from running twice.
		restoreCamera?.Invoke();
		restoreCamera = null;
	}
}
