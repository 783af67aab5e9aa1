using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Controls the camera that shows the player behind the menus. It moves when views open and close.</summary>
public sealed partial class Back3DCamera : Component
{
	/// <summary>The menu camera, or null before the scene is loaded.</summary>
	public static Back3DCamera? inst { get; private set; }

	/// <summary>Whether the camera moves when the equipment view opens or closes. Resets to true after the view has closed.</summary>
	public bool NeedShowEquipAnimation { get; set; } = true;

	/// <summary>
	/// The camera animation for the equipment view. Nearly square screens need a different one, because they have less room beside the player.
	/// </summary>
	static string EquipmentMove => Screen.Height > 0.72f * Screen.Width ? "Cam_Equipment_ipad" : "Cam_Equipment";

	protected override void OnCreated() => inst = this;

	protected override void OnDestroyed()
	{
		if (inst == this)
			inst = null;
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgOpenMatchView: Play("Cam_Stadium"); break;
			case OPCODE_GAME.MsgClosedMatchView: Play("Cam_Stadium", reversed: true); break;
			case OPCODE_GAME.MsgOpenEquipView:
				if (NeedShowEquipAnimation)
					Play(EquipmentMove);
				break;
			case OPCODE_GAME.MsgClosedEquipPanel:
				if (NeedShowEquipAnimation)
					Play(EquipmentMove, reversed: true);
				NeedShowEquipAnimation = true;
				break;
			case OPCODE_GAME.MsgClosePlayerInfoView: Play("Cam_Profile", reversed: true); break;
		}
	}

	/// <summary>Moves the camera close to the player's face, or back to show the whole player.</summary>
	public void LookAtFace(bool near) => Play("Cam_Look", reversed: !near);

	void Play(string clipName, bool reversed = false)
	{
		if (Get<Animator>() is not { } animator)
			return;
		animator.Speed = reversed ? -1 : 1;
		animator.Play(clipName, reversed ? 1 : 0);
		animator.Update(0);
	}
}
