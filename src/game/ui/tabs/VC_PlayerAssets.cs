/*
 * Finds three texts by node name and fills them from the stored player data, on opening and again
 * after messages about changed player data, coins or diamonds.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the player's coins, diamonds and fans.</summary>
public sealed class VC_PlayerAssets : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		RefrehPlayerAssets();
	}

	public void RefrehPlayerAssets()
	{
		// Without player data, the texts keep what they already show.
		if (DataCenter.Instance.MyPlayerMsg?.BasicData is not { } player)
			return;
		// Show skips a null text, so a layout may lack some of these nodes.
		RunningNumber.Show(Node.Get<Text>("FansCount"), player.Fans);
		RunningNumber.Show(Node.Get<Text>("CoinCount"), player.CoinCount);
		RunningNumber.Show(Node.Get<Text>("DiamondCount"), player.Diamond);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() is OPCODE_GAME.MsgMyPlayerDateChanged or OPCODE_GAME.OpCoincountChanged or OPCODE_GAME.OpDiamondChanged)
			RefrehPlayerAssets();
	}
}
