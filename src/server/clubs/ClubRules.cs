using Zt4Proto;

namespace Server;

/// <summary>Limits and prices of clubs, and what their emblems may look like.</summary>
sealed class ClubRules
{
	const string Topic = "ClubConfigMsg";
	const int FrontEmblems = 12, BackEmblems = 6, MostJoinFans = 999_999, ShortestName = 2;

	readonly World world;
	readonly HashSet<string> colours;

	public int Price { get; }

	public int MostMembers { get; }

	public int MostVices { get; }

	public int MostRequests { get; }

	public int RenamePause { get; }

	public int FirstClubCoins { get; }

	public int LeastMembersForMatch { get; }

	public int ClubsInGroup { get; }

	readonly int longestName, longestNotice;

	public ClubRules(World world, ServerOptions options)
	{
		this.world = world;
		var settings = world.Settings;
		Price = settings.Int(Topic, "create_club_cost");
		longestName = settings.Int(Topic, "club_name_length");
		longestNotice = settings.Int(Topic, "club_desc_length");
		MostMembers = settings.Int(Topic, "max_club_member_count");
		MostVices = settings.Int(Topic, "max_vice_cdr_count");
		ClubsInGroup = settings.Int(Topic, "max_club_group_member_count");
		LeastMembersForMatch = settings.Int(Topic, "club_match_min_member_count");
		FirstClubCoins = settings.Int(Topic, "first_join_club_coin_award");
		RenamePause = settings.Int("ClubChangeNameMsg", "change_name_remain_time");
		MostRequests = settings.Int("JoinClubMsg", "requests");
		colours = [.. new Tables(Path.Combine(options.ContentFolder, "DataDesign")).Read("IconColor").Select(r => r.Text("colour"))];
	}

	public ClubConfigMsg Message(long secondsToSettle) => new()
	{
		CreateClubCost = Price,
		ClubNameLength = longestName,
		ClubDescLength = longestNotice,
		MaxClubMemberCount = MostMembers,
		MaxViceCdrCount = MostVices,
		MaxClubGroupMemberCount = ClubsInGroup,
		ClubMatchMinMemberCount = LeastMembersForMatch,
		FirstJoinClubCoinAward = FirstClubCoins,
		MatchRemainSettleTime = Math.Max(1, secondsToSettle),
	};

	public bool IsName(string name) => name.Length >= ShortestName && name == Texts.Clean(name, longestName) && world.Names.IsClean(name);

	public string Notice(string text) => Texts.Clean(text, longestNotice);

	public static int JoinFans(int fans) => Math.Clamp(fans, 0, MostJoinFans);

	public bool AreEmblems(string front, string frontColour, string back, string backColour) =>
		IsEmblem(front, "clubicon_front", FrontEmblems) && IsEmblem(back, "clubicon_back", BackEmblems)
		&& colours.Contains(frontColour) && colours.Contains(backColour);

	static bool IsEmblem(string name, string kind, int count) => Enumerable.Range(1, count).Any(i => name == $"{kind}{i:00}");
}
