/*
 * Builds the starting state of a new player from the login message and the "new player" settings.
 * Create first sets the plain values, then fills the wardrobe, skills and skill slots of that same
 * object and returns it to the caller. DefaultFace combines the looks shared by both genders with
 * those of one gender, and can also be called by itself. The "first-looks" table needs a row for
 * each gender, because a missing one makes the lookup throw.
 */
using Zt4Proto;

namespace Server;

/// <summary>Creates the database record of a new player, with the initial items listed in settings.csv.</summary>
sealed class PlayerFactory(World world)
{
	const string Section = "new player";

	readonly Settings settings = world.Settings;
	readonly WearCatalogue wear = world.Catalogues.Wear;

	/// <summary>The default skin, hair, eyes and mouth for each gender. The key is true for male players.</summary>
	readonly Dictionary<bool, uint[]> faces = world.Catalogues.Tables.Read("first-looks").ToDictionary(
		static r => r.OneOf("gender", "male", "female") == "male",
		static r => (uint[])[r.UInt("skin"), r.UInt("hair"), r.UInt("eyes"), r.UInt("mouth")]);

	public Player Create(uint id, LoginMsg request)
	{
		var languages = world.Catalogues.Languages;
		// An unknown language falls back to the default before the nation is derived from it, so
		// both values agree.
		var language = languages.Has(request.Lang) ? request.Lang : languages.Default;
		// Any gender other than exactly "female" counts as male, for the icon and face too. A time
		// zone outside the range is moved to its nearest end, so 20 becomes 14.
		var player = new Player
		{
			Id = id,
			Nickname = request.Nickname,
			Male = request.Gender != "female",
			HeadIcon = request.Gender != "female" ? "Icon_AvatarMale1" : "Icon_AvatarFemale1",
			Province = Provinces.ValidOrEmpty(request.Province),
			TimeZone = Math.Clamp(request.TimeZone, -12, 14),
			Language = language,
			Nation = languages.Country(language),
			Created = world.Now,
			Unclaimed = true,
			LastSeen = world.Now,
			Coins = settings.Int(Section, "coinCount"),
			Diamonds = settings.Int(Section, "diamond"),
			Energy = settings.Int(Section, "energy"),
			Level = 1,
			Stadium = 1,
			StadiumShown = 1,
			FansRaised = true,
			Wardrobe = new() { Face = DefaultFace(request.Gender != "female") },
			Career = new() { Energy = settings.Int("PveLevelRecordMsg", "daily_energy_max") },
			League = new() { BonusTakenAt = world.Now },
			AdTickets = settings.Int(Section, "ad_ticket"),
			Chips = settings.Int(Section, "lottery_chip"),
		}.AddDefaults();

		foreach (var item in Ids("equips"))
			player.Wardrobe.Equips[item] = new() { EquipId = item, Rank = 1, IsEquiping = true };
		foreach (var kit in Ids("jerseys"))
			player.Wardrobe.Kits[kit] = new() { JerseyId = kit, FragCount = -1, Equiped = true, IsDefault = true };
		foreach (var (skill, count) in settings.Pairs(Section, "skills"))
			player.Skills[skill] = new() { SkillId = skill, SkillLevel = 1, OwnedCount = count };

		// The position in SlotStadiums becomes the slot number. Stadiums 1, 1, 2 would open slots
		// 0 and 1 and lock slot 2, as players start in stadium 1.
		foreach (var (stadium, slot) in world.Catalogues.Skills.SlotStadiums.Select((s, i) => (s, (uint)i)))
			player.Slots.Add(new SkillGroove { GroovePos = slot, GrooveState = stadium <= 1 ? GrooveState.Opened : GrooveState.Locked });
		// The starting skills go into the first slot, so the loop above has to run first.
		player.Slots[0].ShootSkillId = (uint)settings.Int(Section, "shoot_skill");
		player.Slots[0].KeepSkillId = (uint)settings.Int(Section, "keep_skill");
		return player;
	}

	/// <summary>Returns the default face for a gender.</summary>
	public UsingBaseAppearance DefaultFace(bool male)
	{
		var face = new UsingBaseAppearance();
		// The wear catalogue tells which part of the face an id belongs to, so the settings only
		// list ids.
		foreach (var look in Ids("looks").Concat(faces[male]))
			face.Set(wear.Looks[look].Part, look);
		return face;
	}

	uint[] Ids(string name) => [.. settings.Numbers(Section, name).Select(n => (uint)n)];
}
