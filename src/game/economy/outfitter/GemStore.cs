using Zt4Proto;

namespace ZT4.Client;

/// <summary>Diamonds for money, where somebody takes it.</summary>
public sealed class GemStore() : Shelf(StorePart.GemStore, "diamonds", "TXT_00035")
{
	public override bool HasGoods => PayManager.Instance.CanPay && StoreManager.Instance.GemPacks.Any();

	public override void Fill(uint wished) => Fill<GemOrCoinPack, GemContentData>("NewStore/VC_GemPack", StoreManager.Instance.GemPacks, static (cell, pack) => cell.SetParams(pack));
}
