/*
 * Reads the club limits and prices from the settings at construction and offers them to other
 * server code through properties and to the client through Message. The remaining methods check
 * what players enter: unsuitable names and emblems are rejected, whereas notices and fan
 * conditions are adjusted to fit.
 */
using Zt4Proto;

namespace Server;

/// <summary>Contains the limits and prices of clubs, and checks their names, texts and emblems.</summary>
sealed class ClubRules
{
	const string Section = "ClubConfigMsg";
	const int FrontEmblems = 12, BackEmblems = 6, MaxJoinFans = 999_999, MinNameLength = 2;

	readonly World world;
	readonly HashSet<string> colours;

	public int FoundingCost { get; }

	public int MaxMembers { get; }

	public int MaxVicePresidents { get; }

	public int MaxApplications { get; }

	public int RenameCooldown { get; }

	public int FirstClubCoins { get; }

	public int MinMembersForMatch { get; }

	public int ClubsInGroup { get; }

	readonly int maxNameLength, maxNoticeLength;

	public ClubRules(World world, ServerOptions options)
	{
		this.world = world;
		var settings = world.Settings;
		FoundingCost = settings.Int(Section, "create_club_cost");
		maxNameLength = settings.Int(Section, "club_name_length");
		maxNoticeLength = settings.Int(Section, "club_desc_length");
		MaxMembers = settings.Int(Section, "max_club_member_count");
		MaxVicePresidents = settings.Int(Section, "max_vice_cdr_count");
		ClubsInGroup = settings.Int(Section, "max_club_group_member_count");
		MinMembersForMatch = settings.Int(Section, "club_match_min_member_count");
		FirstClubCoins = settings.Int(Section, "first_join_club_coin_award");
		RenameCooldown = settings.Int("ClubChangeNameMsg", "change_name_remain_time");
		MaxApplications = settings.Int("JoinClubMsg", "requests");
		// The allowed emblem colours come from the IconColor table in the content folder.
		colours = [.. new Tables(Path.Combine(options.ContentFolder, "DataDesign")).Read("IconColor").Select(r => r.Text("colour"))];
	}

	/// <summary>
	/// The time sent is at least 1, even when secondsToSettle is 0 or negative.
	/// </summary>
	public ClubConfigMsg Message(long secondsToSettle) => new()
	{
		CreateClubCost = FoundingCost,
		ClubNameLength = maxNameLength,
		ClubDescLength = maxNoticeLength,
		MaxClubMemberCount = MaxMembers,
		MaxViceCdrCount = MaxVicePresidents,
		MaxClubGroupMemberCount = ClubsInGroup,
		ClubMatchMinMemberCount = MinMembersForMatch,
		FirstJoinClubCoinAward = FirstClubCoins,
		MatchRemainSettleTime = Math.Max(1, secondsToSettle),
	};

	/// <summary>
	/// Compares the name with its cleaned form, so a name that TextFilter would alter is refused
	/// instead of silently changed.
	/// </summary>
	public bool IsValidName(string name) =>
		name.Length >= MinNameLength && name == TextFilter.Clean(name, maxNameLength) && world.Names.IsClean(name);

	public string Notice(string text) => TextFilter.Clean(text, maxNoticeLength);

	/// <summary>
	/// Pulls a condition into range: -5 becomes 0 and 2,000,000 becomes 999,999.
	/// </summary>
	public static int JoinFans(int fans) => Math.Clamp(fans, 0, MaxJoinFans);

	public bool AreValidEmblems(string front, string frontColour, string back, string backColour) =>
		IsEmblem(front, "clubicon_front", FrontEmblems) && IsEmblem(back, "clubicon_back", BackEmblems)
		&& colours.Contains(frontColour) && colours.Contains(backColour);

	/// <summary>
	/// Numbers have at least two digits, so a count of 6 accepts clubicon_back01 to clubicon_back06
	/// but not clubicon_back1.
	/// </summary>
	static bool IsEmblem(string name, string kind, int count) => Enumerable.Range(1, count).Any(i => name == $"{kind}{i:00}");
}
