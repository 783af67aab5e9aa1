using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the player's coins, diamonds and fans wherever a view carries it.</summary>
public sealed class VC_PlayerAssets : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		RefrehPlayerAssets();
	}

	public void RefrehPlayerAssets()
	{
		if (DataCenter.Instance.MyPlayerMsg?.BasicData is not { } player)
			return;
		this.SetText("FansCount", GetValueHelper.Instance.GetValue((int)player.Fans));
		this.SetText("CoinCount", GetValueHelper.Instance.GetValue((int)player.CoinCount));
		this.SetText("DiamondCount", GetValueHelper.Instance.GetValue((int)player.Diamond));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() is OPCODE_GAME.MsgMyPlayerDateChanged or OPCODE_GAME.OpCoincountChanged or OPCODE_GAME.OpDiamondChanged)
			RefrehPlayerAssets();
	}
}
