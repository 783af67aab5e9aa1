using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What the store offers.</summary>
public sealed class StoreManager : Singleton<StoreManager>, IGameMessageReceiver
{
	/// <summary>Looks up anew which steps of the chest guide are done.</summary>
	public void GetChestStoreGuideConfig()
	{
	}

	/// <summary>Free chests a day.</summary>
	public int FreeChestGotLimit { get; private set; }

	/// <summary>Null until the server has told how many were taken.</summary>
	public FreeChestInfoMsg? ChestFreeInfo { get; private set; }

	/// <summary>The player has paid at least once.</summary>
	public bool HaveRecharge { get; private set; }

	public bool removeadschoice { get; private set; }

	/// <summary>The packs that change with time; null before they have arrived.</summary>
	public RefreshActivityPack? AS_Cycle_packPData { get; private set; }

	/// <summary>The chest that the guide leads to; null when there is none.</summary>
	public ChestGuideItem? GuidingChestItem { get; private set; }

	/// <summary>Names of the packs that the hub may offer.</summary>
	public List<string> GetActivityPacks() => [];

	/// <summary>Asks for bundles of a skill, if the player has the money.</summary>
	public void BuyItem(Zt4Proto.Skill skill, int count)
	{
		if (SkillManager.Instance.CanBuyItem(skill.SkillId))
			Game.Instance.SendExternalMsg(new ISShopItemMsg { ItemId = skill.SkillId, Count = count });
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case FreeChestInfoMsg info: ChestFreeInfo = info; break;
			case RefreshActivityPack packs: AS_Cycle_packPData = packs; break;
		}
	}
}
