using System.Buffers.Binary;
using System.Security.Cryptography;
using Google.Protobuf;
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Loads the tables of clothes and equipment, and prepares the messages that send them to the client.</summary>
sealed class WearCatalogue
{
	public Dictionary<uint, EquipData> Equipment { get; } = [];

	/// <summary>The attributes of each piece of equipment at every rank, by equipment id. The first entry belongs to rank 1.</summary>
	public Dictionary<uint, List<EquipAttribute>> Ranks { get; } = [];

	public Dictionary<uint, BaseAppearance> Looks { get; } = [];

	public Dictionary<uint, Costume> Costumes { get; } = [];

	public Dictionary<uint, CostumePart> Parts { get; } = [];

	/// <summary>Jerseys and shorts by id.</summary>
	public Dictionary<uint, JerseyBaseData> Kits { get; } = [];

	public Dictionary<uint, JerseyNumberBaseData> Numbers { get; } = [];

	/// <summary>The encoded messages that send all clothes and equipment to the client.</summary>
	public byte[][] Frames { get; }

	public EquipConfigsMsg EquipmentConfig { get; }

	/// <summary>
	/// A checksum of the tables of clothes and equipment, so that clients only download the tables again if they have changed.
	/// </summary>
	public uint Version { get; }

	public WearCatalogue(Tables tables, Settings settings)
	{
		var appearanceConfig = new AppearanceConfig();
		HashSet<uint> appearances = [];
		foreach (var row in tables.Read("appearances"))
		{
			var appearance = row.ToMessage<Appearance>();
			if (!appearances.Add(appearance.Id))
				throw row.Fault($"appearance {appearance.Id} appears twice");
			appearanceConfig.Appearancs.Add(appearance);
		}

		void Add<T>(CatalogueRow row, IndexType kind, Dictionary<uint, T> items, uint id, uint appearance, T value)
		{
			if (!items.TryAdd(id, value))
				throw row.Fault($"{id} appears twice");
			row.NeedsGlobalId(kind, id);
			if (!appearances.Contains(appearance))
				throw row.Fault($"{id} uses the unknown appearance {appearance}");
		}

		foreach (var row in tables.Read("equipment"))
		{
			var item = row.ToMessage<EquipData>();
			Add(row, IndexType.Equipment, Equipment, item.EquipId, item.AppearancId, item);
			Ranks[item.EquipId] = [];
		}
		foreach (var row in tables.Read("equipment-ranks"))
		{
			var rank = row.ToMessage<EquipAttribute>();
			if (!Ranks.TryGetValue(rank.EquipId, out var ranks) || rank.Rank != ranks.Count + 1)
				throw row.Fault($"rank {rank.Rank} of item {rank.EquipId} is out of order");
			ranks.Add(rank);
		}
		if (Ranks.FirstOrDefault(r => r.Value.Count == 0) is { Key: > 0 } itemWithoutRanks)
			throw new InvalidDataException($"equipment-ranks.csv: item {itemWithoutRanks.Key} has no ranks");

		foreach (var row in tables.Read("base-appearances"))
		{
			var look = row.ToMessage<BaseAppearance>();
			Add(row, IndexType.Appearance, Looks, look.BaseAppearanceId, look.AppearanceId, look);
		}

		foreach (var row in tables.Read("costumes"))
		{
			var costume = row.ToMessage<Costume>();
			foreach (var (effect, value) in row.Pairs("effects"))
				costume.Effects.Add(new CostumeEffect
				{
					CostumeEffect_ = (ECostumeEffect)effect,
					EffectValue = value,
					EffectComment = row.Text("effect_Comment"),
				});
			if (!Costumes.TryAdd(costume.CostumeId, costume))
				throw row.Fault($"{costume.CostumeId} appears twice");
			row.NeedsGlobalId(IndexType.Costume, costume.CostumeId);
		}
		foreach (var row in tables.Read("costume-parts"))
		{
			var part = row.ToMessage<CostumePart>();
			Add(row, IndexType.CostumePart, Parts, part.PartId, part.AppearanceId, part);
			if (!Costumes.TryGetValue(row.UInt("costume_id"), out var costume) || costume.CostumeId != CostumeOf(part.PartId))
				throw row.Fault($"part {part.PartId} must belong to costume {CostumeOf(part.PartId)}");
			costume.Parts.Add(part);
		}

		foreach (var row in tables.Read("jerseys"))
		{
			var kit = row.ToMessage<JerseyBaseData>();
			Add(row, IndexType.Jersey, Kits, kit.Id, kit.AppearanceId, kit);
		}
		foreach (var row in tables.Read("numbers"))
		{
			var number = row.ToMessage<JerseyNumberBaseData>();
			Add(row, IndexType.JerseyNumber, Numbers, number.NumberId, number.AppearanceId, number);
		}

		EquipmentConfig = CreateEquipmentConfig(settings);
		IMessage[] messages =
			[appearanceConfig, CreateKitConfig(settings), new JerseyNumberConfig { JerseyNumbers = { Numbers.Values } }, EquipmentConfig];
		Frames = [.. messages.Select(FrameWriter.Write)];
		Version = Checksum(messages);
	}

	/// <summary>Returns the id of the costume that contains this costume part.</summary>
	public static uint CostumeOf(uint part) => part / 100 + 60000;

	/// <summary>
	/// Returns how many equipment upgrades the player can still buy. The player only gets tasks that don't require more upgrades than this.
	/// </summary>
	public int UpgradesLeft(Player player) => Ranks.Where(r => Equipment[r.Key].StadiumLv <= player.Stadium)
		.Sum(r => r.Value.Count - Math.Max(1, player.Wardrobe.Equips.GetValueOrDefault(r.Key)?.Rank ?? 1));

	public EquipAttribute Rank(uint item, int rank) => Ranks[item][Math.Clamp(rank, 1, Ranks[item].Count) - 1];

	/// <summary>Returns how many coins a player gets for each spare equipment card of this rarity.</summary>
	public int CoinsPerCard(EquipRarity rarity) => rarity switch
	{
		EquipRarity.Epic => EquipmentConfig.EpicFrag2Coin,
		EquipRarity.Rare => EquipmentConfig.RareFrag2Coin,
		_ => EquipmentConfig.CommonFrag2Coin,
	};

	JerseyBaseDataConfig CreateKitConfig(Settings settings) => new()
	{
		JerseyBaseData = { Kits.Values },
		JerseyGuideId = (uint)settings.Int("JerseyBaseDataConfig", "jersey_guide_id"),
		ShortsGuideId = (uint)settings.Int("JerseyBaseDataConfig", "shorts_guide_id"),
	};

	EquipConfigsMsg CreateEquipmentConfig(Settings settings) => new()
	{
		EquipDatas = { Equipment.Values },
		AttributeConfig = { Ranks.Select(r => new EquipAtrributeConfig { EquipId = r.Key, EquipAttribute = { r.Value } }) },
		Costumes = { Costumes.Values },
		BaseAppearance = { Looks.Values },
		CommonFrag2Coin = settings.Int("EquipConfigsMsg", "common_frag2coin"),
		RareFrag2Coin = settings.Int("EquipConfigsMsg", "rare_frag2coin"),
		EpicFrag2Coin = settings.Int("EquipConfigsMsg", "epic_frag2coin"),
		AppearanceFrag2Coin = settings.Int("EquipConfigsMsg", "appearance_frag2coin"),
		JerseyFrag2Coin = settings.Int("EquipConfigsMsg", "jersey_frag2coin"),
		CostumeFrag2Coin = settings.Int("EquipConfigsMsg", "costume_frag2coin"),
	};

	static uint Checksum(IMessage[] messages)
	{
		using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
		foreach (var message in messages)
			hash.AppendData(message.ToByteArray());
		return BinaryPrimitives.ReadUInt32LittleEndian(hash.GetHashAndReset()) & int.MaxValue | 1;
	}
}
