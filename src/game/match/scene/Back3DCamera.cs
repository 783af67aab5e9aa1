using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Moves the camera behind the menus when screens come and go.</summary>
public sealed partial class Back3DCamera : Component
{
	/// <summary>Null before the scene stands.</summary>
	public static Back3DCamera? inst { get; private set; }

	/// <summary>False once lets the equipment come without a move.</summary>
	public bool NeedShowEquipAnimation { get; set; } = true;

	/// <summary>A wide screen leaves room beside the player; a nearly square one does not.</summary>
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
			case OPCODE_GAME.MsgClosedMatchView: Play("Cam_Stadium", back: true); break;
			case OPCODE_GAME.MsgOpenEquipView:
				if (NeedShowEquipAnimation)
					Play(EquipmentMove);
				break;
			case OPCODE_GAME.MsgClosedEquipPanel:
				if (NeedShowEquipAnimation)
					Play(EquipmentMove, back: true);
				NeedShowEquipAnimation = true;
				break;
			case OPCODE_GAME.MsgClosePlayerInfoView: Play("Cam_Profile", back: true); break;
		}
	}

	/// <summary>From the whole player to his face, or back to all of him.</summary>
	public void LookAtFace(bool near) => Play("Cam_Look", back: !near);

	void Play(string move, bool back = false)
	{
		if (Get<Animator>() is not { } animator)
			return;
		animator.Speed = back ? -1 : 1;
		animator.Play(move, back ? 1 : 0);
		animator.Update(0);
	}
}
