using Base;
using Zt4Proto;

namespace Server;

/// <summary>Creates robot players, whose name, nation, face and clothes depend only on their id.</summary>
sealed class RobotFactory
{
	/// <summary>The nations that robots can have. Nations that are listed twice are twice as likely.</summary>
	static readonly string[] nations =
	[
		"BR", "BR", "DE", "DE", "ES", "ES", "FR", "FR", "IT", "AR", "PT", "NL", "GB1", "GB2", "GB3", "MX", "CO", "TR", "PL", "ID",
		"VN", "TH", "JP", "KR", "CN", "MA", "EG", "NG", "SN", "GH", "US", "CA", "AU", "SE", "DK", "HR", "RS", "CZ", "RO", "UA",
		"CL", "PE", "SA", "IN", "ZA",
	];

	readonly Catalogues catalogues;
	readonly double minFans, maxFans;
	readonly (string First, string Second)[] english, chinese;
	readonly ILookup<(Part, bool), uint> looks;
	readonly ILookup<Part, EquipData> equipment;
	readonly JerseyBaseData[] shirts;

	public RobotFactory(Catalogues catalogues, string designFolder)
	{
		this.catalogues = catalogues;
		var range = catalogues.Settings.Numbers("robot", "fans_range");
		(minFans, maxFans) = (range[0], range[1]);

		var names = new Tables(designFolder).Read("Name");
		english = [.. names.Where(n => n.Flag("english")).Select(n => (n.Text("family_name"), n.Text("given_name")))];
		chinese = [.. names.Where(n => !n.Flag("english")).Select(n => (n.Text("family_name"), n.Text("given_name")))];

		var wear = catalogues.Wear;
		looks = wear.Looks.Values
			.Where(l => l.IsRandom)
			.SelectMany(l => new[] { true, false }
				.Where(male => l.Gender == Appearance.Types.Gender.Common || male == (l.Gender == Appearance.Types.Gender.Male))
				.Select(male => (Key: (l.Part, male), Id: l.BaseAppearanceId)))
			.ToLookup(l => l.Key, l => l.Id);
		equipment = wear.Equipment.Values.ToLookup(e => (Part)e.Part);
		// Don't give robots the jersey that new players wear, so that the two players in a match are easy to distinguish.
		shirts = [.. wear.Kits.Values.Where(k => k.Part == Part.Jersey && k.UnlockFans > 0)];
	}

	/// <summary>Returns a robot's number of fans, which is high for only a few robots.</summary>
	public long Fans(uint id) => (long)(minFans * Math.Pow(maxFans / minFans, Math.Pow(SeededRandom.For(id).NextDouble(), 1.6)));

	public Player Create(uint id, long fans)
	{
		var random = SeededRandom.For(id);
		_ = random.NextDouble();
		T Pick<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];

		var male = random.Next(2) == 0;
		var nation = Pick(nations);
		var stadium = catalogues.Stadiums.HighestUnlocked(fans);
		var player = new Player
		{
			Id = id,
			Nickname = Name(random, nation == "CN" ? chinese : english),
			Male = male,
			HeadIcon = $"Icon_Avatar{(male ? "Male" : "Female")}{random.Next(1, 17)}",
			Nation = nation,
			Fans = fans,
			MaxFans = fans,
			Stadium = stadium,
			Level = 1 + (int)Math.Sqrt(fans / 20.0),
			Matches = new(),
			Wardrobe = new() { Face = new() },
			Province = Provinces.PickRandom(random),
			League = new() { Level = Math.Min(stadium + random.Next(2), 9), Trophies = (int)(fans / 3) },
		}.AddDefaults();
		// Estimate the robot's number of wins from its fans, and its longest winning streak from its wins.
		player.Matches.Won = Math.Max(1, (int)(fans / catalogues.Stadiums[1].FansWinNum));
		player.Matches.Played = (int)(player.Matches.Won / (0.45 + 0.3 * random.NextDouble()));
		player.Matches.BestStreak = 1 + (int)Math.Log2(player.Matches.Won);

		foreach (var part in new[] { Part.SkinColor, Part.HairDecorate, Part.Eyes, Part.EyesDecorate, Part.Mouth, Part.Beard, Part.FaceTattoo })
			player.Wardrobe.Face.Set(part, Pick(looks[(part, male)].ToArray()));
		foreach (var part in new[] { Part.Ball, Part.Boots, Part.Gloves, Part.Armband })
		{
			var item = Pick(equipment[part].Where(e => e.StadiumLv <= stadium).ToArray());
			var rank = 1 + random.Next(Math.Min(stadium, catalogues.Wear.Ranks[item.EquipId].Count));
			player.Wardrobe.Equips[item.EquipId] = new() { EquipId = item.EquipId, Rank = rank, IsEquiping = true };
		}
		var shirt = Pick(shirts);
		foreach (var kit in new[] { shirt.Id, shirt.PairId })
			player.Wardrobe.Kits[kit] = new() { JerseyId = kit, FragCount = -1, Equiped = true };
		player.Coins = 500 + (long)(fans * 3 * random.NextDouble());
		return player;
	}

	/// <summary>Creates a player name for a robot, sometimes with digits at the end.</summary>
	static string Name(Random random, (string First, string Second)[] parts)
	{
		var name = parts[random.Next(parts.Length)].First + parts[random.Next(parts.Length)].Second;
		var digits = random.Next(10) switch
		{
			< 4 => "",
			< 7 => random.Next(2, 100).ToString(),
			< 8 => random.Next(1975, 2013).ToString(),
			_ => random.Next(10).ToString(),
		};
		return name.Length + digits.Length > PlayerName.MaxWidth ? name : name + digits;
	}
}
