using System.Collections;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Stores all equipment in the game, and what the player owns and wears. Most changes only take effect when the server has confirmed them.
/// </summary>
public sealed partial class EquipManager : Singleton<EquipManager>, IGameMessageReceiver
{
	const uint defaultBallId = 1101, defaultGlovesId = 1301;

	// Which equipment data has been loaded since the client connected to the server.
	bool equipConfigInited, costumeConfigInited, jerseyConfigInited, numberConfigInited, baseAppearanceConfigInited;
	bool equipInited, baseAppearanceInited, costumeInited, jerseyInited, numberInited;

	/// <summary>
	/// The clothes and balls in the scene that have their own Lua scripts, for example to play visual effects in a match.
	/// </summary>
	public readonly List<PartBase> parts = [];

	/// <summary>Whether the list of all equipment has been loaded.</summary>
	public static bool ConfigInited => Instance is
	{
		equipConfigInited: true,
		costumeConfigInited: true,
		jerseyConfigInited: true,
		numberConfigInited: true,
		baseAppearanceConfigInited: true,
	};

	/// <summary>Whether the list of all equipment and the player's own equipment have been loaded.</summary>
	public bool Inited => ConfigInited && equipInited && baseAppearanceInited && costumeInited && jerseyInited && numberInited;

	public uint GetDefaultBallId() => defaultBallId;

	public uint GetDefaultGlovesId() => defaultGlovesId;

	public void ReciveMessage(IMessage message)
	{
		jerseyEquipGuideItem?.ReceiveMsg(message);
		shortEquipGuideItem?.ReceiveMsg(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGameServerConnectSucess: LoadConfigs(); break;
			case OPCODE_GAME.OpRequestEquipConfig: HandleVersion((RequestEquipConfig)message); break;
			case OPCODE_GAME.OpEquipConfigMsg: FillConfig(message as EquipConfigsMsg); break;
			case OPCODE_GAME.OpAppearanceConfig: FillAppearancesConfig((AppearanceConfig)message, appearanceFlag); break;
			case OPCODE_GAME.OpJerseyDataConfig: FillJerseyConfig((JerseyBaseDataConfig)message); break;
			case OPCODE_GAME.OpJerseyNumberConfig: FillJerseyNumberConfig((JerseyNumberConfig)message); break;

			case OPCODE_GAME.OpEquipAllData:
				MonoHelper.StartRoutine(HandleAllEquipDataMsg(message));
				MonoHelper.StartRoutine(SetModel());
				break;
			case OPCODE_GAME.OpEquipUpgrade: HandleUpgradeEquipMsg((UpgradeEquipMsg)message); break;
			case OPCODE_GAME.OpEquipReplace: HandleReplaceEquipMsg((ReplaceEquipMsg)message); break;
			case OPCODE_GAME.OpEquipGainFragment: HandleGainEquipFragment((GainEquipFragMsg)message); break;
			case OPCODE_GAME.OpGainItem: Log.Error("not handle OPCODE_GAME.OpGainItem"); break;

			case OPCODE_GAME.OpMyUsingAppearance: MonoHelper.StartRoutine(HandleMyUsingAppearance((Zt4Proto.UsingBaseAppearance)message)); break;
			case OPCODE_GAME.OpGainBaseAppearance: HandleGainBaseAppearanceMsg((GainBaseAppearanceMsg)message); break;
			case OPCODE_GAME.OpBaseAppearanceReplace: HandleReplaceBaseAppearanceMsg((ReplaceBaseAppearanceMsg)message); break;

			case OPCODE_GAME.OpCostumesRecordMsg: ReceiveCostumeData((CostumeRecords)message); break;
			case OPCODE_GAME.OpGetEquipedCostume: HandleEquippedCostume((EquipedCostume)message); break;
			case OPCODE_GAME.OpReplaceCostume: HandlerCostumeMsg((ReplaceCostume)message); break;
			case OPCODE_GAME.OpGainCostumePart: HandleGainCostumeFrag((GainCostumeFragMsg)message); break;
			case OPCODE_GAME.OpCostumeShopValidTime: HandleShopCostumeValidTime((ShopCostumeValidTime)message); break;
			case OPCODE_GAME.OpCostumeRenewalFeeAll: HandleCostumeRenewalFeeAll((CostumeRenewalFeeAllMsg)message); break;
			case OPCODE_GAME.OpRefreshExpiredCostume: HandleRefreshExpiredCostume((RefreshExpiredCostumeMsg)message); break;

			case OPCODE_GAME.OpJerseyRecords: MonoHelper.StartRoutine(HandleJerseyRecordsMsg((JerseyRecordsMsg)message)); break;
			case OPCODE_GAME.OpReplaceJersey: HandleReplaceJersey((ReplaceJersey)message); break;
			case OPCODE_GAME.OpGainJersey: HandleGainJerseyMsg((GainJerseyMsg)message); break;
			case OPCODE_GAME.OpNewlyUnlockedJerseyMsg: MonoHelper.StartRoutine(DelayAddUnlockedJerseys((UnlockedJerseyAndShorts)message)); break;

			case OPCODE_GAME.OpJerseyNumberRecord: HandleJerseyNumberRecordsMsg((JerseyNumberRecordsMsg)message); break;
			case OPCODE_GAME.OpPrintJerseyNumber: HandlePrintNumberMsg((PrintJerseyNumber)message); break;
			case OPCODE_GAME.OpGainJerseyNumber: HandleGainJerseyNumberMsg((GainJerseyNumberMsg)message); break;
			case OPCODE_GAME.OpCombineJerseyNumber: HandleCombineJerseyMsg((CombineJerseyNumber)message); break;
			case OPCODE_GAME.OpTakeDownJerseyNumber: HandleTakeDownNumberMsg((TakeDownJerseyNumber)message); break;
			case OPCODE_GAME.OpRefreshExpiredNumber: HandleRefreshExpiredNumber((RefreshExpiredNumberMsg)message); break;
		}
	}

	/// <summary>Stores the player's equipment and appearance as soon as the list of all equipment has been loaded.</summary>
	public IEnumerator HandleAllEquipDataMsg(IMessage message)
	{
		yield return Wait.Until(() => equipConfigInited);

		baseAppearanceInited = equipInited = true;
		var all = (AllEquipDataMsg)message;
		usingBaseAppearance.copyFromProto(all.UsingBaseAppearance);
		if (usingBaseAppearance.skinColor_num == 0)
			Log.Error("00000000000000000|" + all.UsingBaseAppearance);
		foreach (var owned in all.OwnedEquips)
			GetEquipment(owned.EquipId)?.Update(owned);
		SendUnsentDyes();
		ownedBaseAppearances.Clear();
		ownedBaseAppearances.AddRange(all.OwnedBaseAppearance);
		ZT4.ObjectPool.Instance.RegisterType(PoolType.BaseAppearancePrefab, BaseAppearancePrefab, 0);
	}

	static void Notify(OPCODE_GAME code, params (EquipInnerMsg Key, uint Id)[] values)
	{
		var notice = new ClientInnerMsg(code);
		foreach (var (key, id) in values)
			notice.Put(key.ToString(), (int)id);
		MessageDispatcher.Instance.DispatchMessage(notice);
	}

	static void NotifyIds(OPCODE_GAME code, params uint[] ids) =>
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code).Put("ids", ids));

	/// <summary>Updates the clothes of the player's character. Gloves are only shown in the wardrobe.</summary>
	static void RebuildMyPlayer()
	{
		// Don't change the player's clothes during a match. The hub updates them afterwards.
		if (!FrameManager.Instance.InBattle)
			EntityGenerator.Instance.MyPlayerRebuild(ViewManager.Instance.CurrentViewID == ViewID.PlayerShowView);
	}

	/// <summary>Updates the player's portrait, except in the wardrobe, which updates the portrait when it closes.</summary>
	static void RedrawPortrait()
	{
		if (ViewManager.Instance.CurrentViewID != ViewID.PlayerShowView)
			HeadSculpture.Instance?.CaptureMyPlayerHead();
	}
}
