using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A test button that buys the first pack of coins.</summary>
public sealed class StoreTest : Component
{
	protected override void OnStarted() =>
		Node.SetButton("CoSButtonShop", null, static () => Game.Instance.SendExternalMsg(new CoSShopCoinPackMsg { CoinPackId = 1, Count = 1 }));
}
