using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Buys the first pack of coins at a press.</summary>
public sealed class StoreTest : Component
{
	protected override void OnStarted() =>
		Node.SetButton("CoSButtonShop", null, static () => Game.Instance.SendExternalMsg(new CoSShopCoinPackMsg { CoinPackId = 1, Count = 1 }));
}
