/*
 * Holds string constants and nothing else: no lookup, no state and no order of calls. Each value
 * is a key, so code that wants to show a text must still look the key up. The compiler copies a
 * constant's value into the assemblies that use it, so after an id changes here, those assemblies
 * keep the old id until they are rebuilt. It checks the names but not the values: a mistyped id
 * compiles and shows up only at lookup. Neighbouring names often have unrelated ids, so treat an
 * id as a whole and don't calculate one from another.
 */
namespace Zt4Proto;

/// <summary>
/// Named constants for the ids of the game's texts, because ids such as "TXT_00116" don't describe the text. The file
/// <c>content/DataDesign/MTF.csv</c> contains the texts.
/// </summary>
public static class Texts
{
	// Buttons
	public const string Ok = "TXT_00116";
	/// <summary>
	/// Ok, ConfirmWithOk and Confirm have three ids (TXT_00116, TXT_00173 and TXT_00356), so a new
	/// wording for one in the table leaves the other two as they are. Swapping one constant for
	/// another can change what players see.
	/// </summary>
	public const string ConfirmWithOk = "TXT_00173";
	public const string Confirm = "TXT_00356";
	public const string Cancel = "TXT_00357";
	public const string Continue = "TXT_00137";
	public const string ClickToContinue = "TXT_00276";
	public const string Next = "TXT_00526";
	public const string Back = "TXT_00678";
	public const string Home = "TXT_01077";
	public const string Skip = "TXT_01015";
	public const string Settings = "TXT_00609";
	public const string Help = "TXT_00608";
	public const string Later = "TXT_00235";
	public const string GetItem = "TXT_00132";
	public const string GetMore = "TXT_00100";
	public const string Open = "TXT_00136";
	public const string Claim = "TXT_00172";
	public const string Claimed = "TXT_00240";
	public const string Upgrade = "TXT_00230";
	public const string GoToTask = "TXT_00942";
	public const string Play = "TXT_00642";

	// Numbers, times and units
	public const string HoursUnit = "TXT_00088";
	/// <summary>
	/// Hours have a short form with its own id, but there is no such constant for minutes, seconds
	/// or days. Code that shortens all units alike needs more ids first.
	/// </summary>
	public const string HoursUnitShort = "TXT_00227";
	public const string MinutesUnit = "TXT_00089";
	public const string SecondsUnit = "TXT_00155";
	public const string DaysUnit = "TXT_00226";
	public const string PackDaysUnit = "TXT_00298";
	/// <summary>
	/// Separate from both MinutesUnit (TXT_00089) and Ago (TXT_00414). Check the wording in the
	/// table before joining this text with Ago, or the result may say "ago" twice.
	/// </summary>
	public const string MinutesAgoUnit = "TXT_00430";
	public const string JustNow = "TXT_00413";
	public const string Ago = "TXT_00414";
	public const string TimeLeft = "TXT_00110";
	public const string LevelShort = "TXT_00115";
	public const string KilometresPerHour = "TXT_00947";

	// Start, updates and connection
	public const string Loading = "TXT_00400";
	/// <summary>
	/// Loading to EnteringGame run from TXT_00400 to TXT_00404, but LoadingEquipment continues at
	/// TXT_01112. Code that steps through these stages must list the constants: one more than
	/// TXT_00404 is TXT_00405, which is ClubMembers.
	/// </summary>
	public const string Connecting = "TXT_00401";
	public const string Connected = "TXT_00402";
	public const string LoggedIn = "TXT_00403";
	public const string EnteringGame = "TXT_00404";
	public const string LoadingEquipment = "TXT_01112";
	public const string LoadingChests = "TXT_01113";
	public const string LoadingStadiums = "TXT_01114";
	public const string Reconnecting = "TXT_01150";
	public const string ConnectionFailed = "TXT_00031";
	public const string LoggedOut = "TXT_00033";
	public const string NetworkError = "TXT_00467";
	public const string ServerMaintenance = "TXT_01052";
	public const string UpdateAvailable = "TXT_00234";
	public const string UpdateNow = "TXT_00232";
	public const string VersionTooOld = "TXT_00236";
	public const string QuitQuestion = "TXT_00649";
	public const string NotAvailableYet = "TXT_00665";

	// Account, name and privacy
	public const string LoginFailed = "TXT_01042";
	public const string LoginCancelled = "TXT_00466";
	public const string AccountNotLinked = "TXT_01174";
	public const string LinkAccount = "TXT_01038";
	public const string LinkSocialNetwork = "TXT_00261";
	public const string LinkGamesService = "TXT_00262";
	public const string SwitchAccountAnyway = "TXT_00263";
	public const string AccountLinked = "TXT_01043";
	public const string SocialNetworkAlreadyLinked = "TXT_00254";
	public const string AlreadyLinked = "TXT_00469";
	/// <summary>
	/// Easily confused with AccountLinked (TXT_01043), AlreadyLinked (TXT_00469) and
	/// SocialNetworkAlreadyLinked (TXT_00254). All four are plain strings, so the compiler accepts
	/// any of them where another is meant.
	/// </summary>
	public const string AccountAlreadyLinked = "TXT_00755";
	public const string LinkingFailed = "TXT_00468";
	public const string AccountPlayerAndLevel = "TXT_00763";
	public const string EnterName = "TXT_00651";
	public const string ConfirmName = "TXT_00378";
	public const string NameRefused = "TXT_01153";
	public const string NameRules = "TXT_01154";
	public const string NameChangeWait = "TXT_00425";
	public const string Privacy = "TXT_01106";

	// Currencies and rewards
	public const string Coins = "TXT_00034";
	public const string Diamonds = "TXT_00035";
	public const string Energy = "TXT_00493";
	public const string CareerEnergy = "TXT_01173";
	public const string WheelChips = "TXT_01046";
	public const string CoinsPurpose = "TXT_00122";
	public const string DiamondsPurpose = "TXT_00123";
	/// <summary>
	/// Each currency has its own message for a shortage: diamonds here, coins in TXT_00175 and
	/// wheel chips in TXT_01016, next to the wheel's texts. Coins have a second one for skills,
	/// NotEnoughCoinsForSkill. Another currency needs another id, because no constant here is a
	/// general message.
	/// </summary>
	public const string NotEnoughDiamonds = "TXT_00099";
	public const string NotEnoughCoins = "TXT_00175";
	public const string OutOfEnergy = "TXT_00464";
	public const string EnergyComesBack = "TXT_00589";
	public const string Rewards = "TXT_00418";
	public const string GetYourReward = "TXT_00528";
	public const string AllAttributesReward = "TXT_00479";
	public const string FreeForVideo = "TXT_01090";
	public const string WinItBack = "TXT_01076";
	public const string DoubleReward = "TXT_01080";
	public const string MultipliedRewardWait = "TXT_01129";

	// Videos
	public const string NoVideoAvailable = "TXT_01023";
	public const string VideoClosedTooEarly = "TXT_00682";
	public const string VideoGiftForPlayer = "TXT_01163";
	public const string VideoGiftFromFans = "TXT_01164";
	public const string VideoGiftHalfTimeSnack = "TXT_01165";
	public const string VideoGiftInLocker = "TXT_01166";
	public const string VideoGiftLuckyCharm = "TXT_01167";
	public const string VideoGiftFromCoach = "TXT_01168";
	/// <summary>
	/// The other gift texts are TXT_01163 to TXT_01168, but TXT_01169 is BetMail. Choosing a gift
	/// text by counting up from the first would therefore reach a mail text.
	/// </summary>
	public const string VideoGiftCatch = "TXT_01170";

	// Store and packs
	public const string Store = "TXT_00648";
	public const string BankTab = "TXT_00618";
	public const string SkillsTabOfStore = "TXT_00617";
	public const string NewGoodsInStore = "TXT_00288";
	public const string RefreshesIn = "TXT_00549";
	public const string Owned = "TXT_00545";
	public const string LeftToday = "TXT_00291";
	public const string PackSoldOut = "TXT_00281";
	public const string LimitedTimeOnly = "TXT_00595";
	public const string BestValue = "TXT_00613";
	public const string MostPopular = "TXT_00614";
	public const string HatTrickPack = "TXT_01028";
	public const string TreasurePack = "TXT_01030";
	public const string PackAgainIn = "TXT_01032";
	public const string OnceADay = "TXT_01034";

	// Chests
	public const string Chest = "TXT_00616";
	public const string FreeChest = "TXT_00148";
	public const string SpareCardsBecomeCoins = "TXT_00120";
	public const string CardsNeeded = "TXT_00667";

	// Events, lucky wheel and daily login
	public const string Events = "TXT_00619";
	public const string FreeEnergy = "TXT_01156";
	public const string MiddayEnergy = "TXT_01143";
	public const string EveningEnergy = "TXT_01144";
	public const string OpenFromTo = "TXT_01145";
	public const string DailyLogin = "TXT_01158";
	public const string ComeBackEveryDay = "TXT_00514";
	public const string DayNumber = "TXT_01078";
	public const string LuckyWheel = "TXT_00981";
	public const string NotEnoughWheelChips = "TXT_01016";
	public const string SpinsLeft = "TXT_01092";
	public const string FreeSpin = "TXT_01098";
	/// <summary>
	/// Stands with the events, not with the connection texts. NetworkError (TXT_00467) and
	/// ConnectionFailed (TXT_00031) are separate ids, so changing the wording of one doesn't cover
	/// the others.
	/// </summary>
	public const string NoAnswerFromServer = "TXT_00324";
	public const string LeagueBonusReady = "TXT_01041";
	/// <summary>
	/// Three above MiddayEnergy (TXT_01143), as EveningEnergyReady is three above EveningEnergy
	/// (TXT_01144). The id between the pairs, TXT_01145, is OpenFromTo, so the four energy texts
	/// are not one unbroken run.
	/// </summary>
	public const string MiddayEnergyReady = "TXT_01146";
	public const string EveningEnergyReady = "TXT_01147";

	// Tasks and target game
	public const string DailyTasks = "TXT_00615";
	public const string DailyTaskDuel = "TXT_00821";
	public const string GoldenBallTasks = "TXT_00788";
	public const string CollectExperienceToSpin = "TXT_00790";
	public const string TaskWheelRules = "TXT_00946";
	public const string TaskStepReached = "TXT_00995";
	public const string NewTaskIn = "TXT_00910";
	public const string ChangeTaskQuestion = "TXT_00889";
	public const string FirstTaskChangeIsFree = "TXT_00890";
	public const string ChangeTaskForVideo = "TXT_00231";
	public const string RewardsDoubled = "TXT_00577";
	public const string TargetGameWellDone = "TXT_00587";
	public const string TargetGameGreatHaul = "TXT_00588";
	/// <summary>
	/// The six praises are consecutive, from TXT_00659 for the first hit to TXT_00664 for the
	/// sixth. There is none for zero hits or a seventh: counting on gives TXT_00665, which is
	/// NotAvailableYet. A caller must keep the number of hits between 1 and 6.
	/// </summary>
	public const string PraiseFirstHit = "TXT_00659";
	public const string PraiseSecondHit = "TXT_00660";
	public const string PraiseThirdHit = "TXT_00661";
	public const string PraiseFourthHit = "TXT_00662";
	public const string PraiseFifthHit = "TXT_00663";
	public const string PraiseSixthHit = "TXT_00664";

	// Fans and letters
	public const string FanLetter = "TXT_00497";
	public const string CollectGifts = "TXT_00498";
	public const string FansUntilNextLetter = "TXT_00949";
	public const string UnlocksAtFans = "TXT_01026";

	// Equipment
	public const string PlayerScreen = "TXT_00102";
	public const string EquipmentTab = "TXT_00125";
	public const string AppearanceTab = "TXT_00131";
	/// <summary>
	/// Jersey to Costume are TXT_00072 to TXT_00078 in this order. The numbers after them are
	/// partly taken, for example TXT_00080 by MaxRank and TXT_00082 by CostumePartNotFoundYet, so a
	/// further kind of equipment can't simply continue the run.
	/// </summary>
	public const string Jersey = "TXT_00072";
	public const string Shorts = "TXT_00073";
	public const string Boots = "TXT_00074";
	public const string Armband = "TXT_00075";
	public const string Gloves = "TXT_00076";
	public const string Ball = "TXT_00077";
	public const string Costume = "TXT_00078";
	public const string RarityBasic = "TXT_00237";
	/// <summary>
	/// Breaks the run of the rarities: Basic is TXT_00237, Common TXT_00054, Rare TXT_00238 and
	/// Epic TXT_00239. Adding 1 to the number of RarityBasic gives RarityRare, not RarityCommon, so
	/// map each rarity to its constant.
	/// </summary>
	public const string RarityCommon = "TXT_00054";
	public const string RarityRare = "TXT_00238";
	public const string RarityEpic = "TXT_00239";
	/// <summary>
	/// These five attribute ids have gaps: 18, 19, 21, 23 and 25. They are not the words that
	/// AttributeRule.AddBonus compares with: given "TXT_00018" instead of "Power", it matches no
	/// case and adds nothing. Its words also include "Defense", which has no constant of that name
	/// here, and not "Handling".
	/// </summary>
	public const string Power = "TXT_00018";
	public const string Accuracy = "TXT_00019";
	public const string Curl = "TXT_00021";
	public const string Handling = "TXT_00023";
	public const string Agility = "TXT_00025";
	public const string AttributesHelp = "TXT_00280";
	/// <summary>
	/// Not the same text as AllAttributesReward (TXT_00479), which is listed with the rewards.
	/// </summary>
	public const string AllAttributesBonus = "TXT_00696";
	public const string LuckBonus = "TXT_00697";
	public const string MaxRank = "TXT_00080";
	public const string AlreadyYours = "TXT_00119";
	public const string NotOwnedYet = "TXT_00594";
	/// <summary>
	/// Three texts about owning something sound alike: Owned (TXT_00545) in the store group,
	/// AlreadyYours (TXT_00119) and this one. Their ids are independent, so a change of wording has
	/// to be made for each.
	/// </summary>
	public const string NowYours = "TXT_00611";
	public const string Worn = "TXT_00631";
	public const string TakeOff = "TXT_01024";
	public const string ItemNotFoundYet = "TXT_01142";
	public const string GetCardsForVideo = "TXT_01009";

	// Costumes
	public const string CostumePartNotFoundYet = "TXT_00082";
	public const string CostumeCollected = "TXT_00693";
	public const string CostumeFansBonus = "TXT_00694";
	public const string CostumeCoinsBonus = "TXT_00695";
	/// <summary>
	/// The bonuses for fans and coins are TXT_00694 and TXT_00695, but the next id, TXT_00696, is
	/// AllAttributesBonus. The one for energy is therefore far from its neighbours.
	/// </summary>
	public const string CostumeEnergyBonus = "TXT_00761";
	public const string RenewForDays = "TXT_00692";
	public const string CostumeExpired = "TXT_00958";
	public const string RenewAll = "TXT_00959";
	/// <summary>
	/// Several names ending in Question share the rest of their name with an action, as here with
	/// RenewAll, or PrintNumberQuestion with PrintNumber. Others have no such partner, for example
	/// ReplaceNumberQuestion and QuitQuestion.
	/// </summary>
	public const string RenewAllQuestion = "TXT_00988";

	// Shirt numbers
	public const string ShirtNumber = "TXT_00909";
	public const string CombineNumbers = "TXT_00940";
	public const string CombiningFailed = "TXT_00944";
	public const string PrintNumber = "TXT_00941";
	public const string PrintNumberQuestion = "TXT_00936";
	public const string ReplaceNumberQuestion = "TXT_00937";
	public const string TakeNumberOffQuestion = "TXT_00943";
	public const string GetNumberByCombining = "TXT_00945";
	public const string GetNumberFromChests = "TXT_00948";
	public const string GetSpecialNumber = "TXT_00997";

	// Skills
	public const string Skills = "TXT_00643";
	public const string ShootingSkillsTab = "TXT_00640";
	public const string KeepingSkillsTab = "TXT_00641";
	public const string ShootingSkill = "TXT_00220";
	public const string KeepingSkill = "TXT_00221";
	/// <summary>
	/// There is a name for this kind of skill but no tab to match: the two kinds above have
	/// ShootingSkillsTab and KeepingSkillsTab. Code that sorts skills into tabs has to decide where
	/// this kind goes.
	/// </summary>
	public const string AllRoundSkill = "TXT_00222";
	public const string EquipSkill = "TXT_00489";
	public const string TakeSkillOut = "TXT_00490";
	public const string BuySkill = "TXT_01087";
	public const string MaxSkillLevel = "TXT_00126";
	/// <summary>
	/// Separate from MaxSkillLevel (TXT_00126) and from MaxRank (TXT_00080) in the equipment group.
	/// </summary>
	public const string MaxShort = "TXT_01108";
	public const string SkillSlotsFull = "TXT_00496";
	public const string ChooseSkillForSlot = "TXT_00529";
	public const string NotEnoughCoinsForSkill = "TXT_00610";

	// Stadiums
	public const string StadiumName = "TXT_00087";
	public const string UnlocksAtStadium = "TXT_00460";
	/// <summary>
	/// The condition is not part of this name, unlike UnlocksAtStadium (TXT_00460) and
	/// UnlocksAtFans (TXT_01026). Compare the wordings in the table before using one in place of
	/// another.
	/// </summary>
	public const string UnlocksAt = "TXT_00629";
	public const string StadiumUnlocked = "TXT_00474";
	public const string PlayersOnline = "TXT_01105";

	// Match
	public const string Duel = "TXT_00105";
	public const string SearchingForOpponent = "TXT_00225";
	public const string CancellingSearch = "TXT_00650";
	public const string MatchCouldNotStart = "TXT_00285";
	public const string WaitingForPlayer = "TXT_00525";
	public const string OtherPlayerLeft = "TXT_00038";
	public const string PlaysAtHome = "TXT_00124";
	public const string RaisedStakeQuestion = "TXT_00381";
	public const string Wind = "TXT_00485";
	public const string RoundNumber = "TXT_00950";
	public const string PlayerShoots = "TXT_00951";
	public const string DecisiveKick = "TXT_00952";
	public const string ShootNow = "TXT_00562";
	public const string Replay = "TXT_00688";
	public const string VictoryOver = "TXT_01091";
	public const string DefeatAgainst = "TXT_01100";
	public const string PlayerLevel = "TXT_01152";
	public const string LevelUp = "TXT_01081";

	// Friendly matches
	public const string DefaultChallenge = "TXT_00512";
	public const string ChallengeAccepted = "TXT_00513";
	public const string RoundCount = "TXT_01123";
	public const string WithoutWind = "TXT_01124";
	public const string WithWind = "TXT_01125";
	/// <summary>
	/// The two pairs are in opposite order: WithoutWind (TXT_01124) comes before WithWind
	/// (TXT_01125), but WithSkills (TXT_01126) comes before WithoutSkills (TXT_01127). Adding a
	/// flag of 0 or 1 to the first id would work for wind and show the reverse for skills.
	/// </summary>
	public const string WithSkills = "TXT_01126";
	public const string WithoutSkills = "TXT_01127";
	public const string FriendlyInProgress = "TXT_00516";
	/// <summary>
	/// This and the next three constants, TXT_00519 to TXT_00522, each give a different reason, so
	/// a caller must know the reason to pick one. OtherPlayerLeft and MatchCouldNotStart in the
	/// match group have ids of their own.
	/// </summary>
	public const string PlayerLostConnection = "TXT_00519";
	public const string ChallengeTimedOut = "TXT_00520";
	public const string PlayerCameTooLate = "TXT_00521";
	public const string PlayerDidNotStart = "TXT_00522";
	public const string FriendlyResult = "TXT_00527";
	public const string FriendlyWon = "TXT_01101";
	public const string FriendlyLost = "TXT_01102";

	// League and rankings
	public const string League = "TXT_00646";
	public const string LeagueEndsIn = "TXT_00294";
	/// <summary>
	/// This group of three, TXT_00306 to TXT_00308, is about leagues. For a club member's rise in
	/// rank, use PromoteMember or NewsMemberPromoted.
	/// </summary>
	public const string Promoted = "TXT_00306";
	public const string StayInLeague = "TXT_00307";
	public const string Relegated = "TXT_00308";
	public const string LeagueRules = "TXT_01040";
	public const string LeagueBonusSavedUp = "TXT_00685";
	public const string PerHour = "TXT_00686";
	public const string LeagueRankingTab = "TXT_00314";
	public const string PlayerRankingTab = "TXT_00315";
	public const string ClubRankingTab = "TXT_00316";
	/// <summary>
	/// The three tabs above are TXT_00314 to TXT_00316, and TXT_00317 is PlayerColumn, so the
	/// fourth tab can't be found by counting on.
	/// </summary>
	public const string LegendRankingTab = "TXT_00673";
	public const string WinningStreak = "TXT_00822";
	public const string PlayerColumn = "TXT_00317";
	public const string ClubColumn = "TXT_00319";
	public const string Points = "TXT_00320";
	public const string AllPlayersRanking = "TXT_00447";
	public const string RankingOfLeague = "TXT_01131";
	public const string LeagueAndRank = "TXT_01130";
	public const string PlaceInGroup = "TXT_01103";

	// Clubs
	public const string Club = "TXT_00645";
	public const string FindClub = "TXT_00393";
	public const string NoClub = "TXT_00428";
	public const string ApplyToClub = "TXT_00360";
	public const string AppliedToClub = "TXT_00420";
	public const string JoinClub = "TXT_00398";
	public const string ClubIsOpen = "TXT_00343";
	public const string ClubIsOnRequest = "TXT_00344";
	public const string ClubIsClosed = "TXT_00345";
	public const string ClubNotJoined = "TXT_00396";
	public const string ClubIsFull = "TXT_00391";
	public const string ApplicantCannotJoin = "TXT_00390";
	public const string EnterClubName = "TXT_00382";
	public const string EnterClubDescription = "TXT_00383";
	public const string ClubFounded = "TXT_00439";
	/// <summary>
	/// Differs from ClubFounded (TXT_00439) by one small word in the name, but has another id.
	/// Check the table before choosing between them.
	/// </summary>
	public const string ClubIsFounded = "TXT_00394";
	public const string WelcomeToClub = "TXT_00440";
	public const string YouJoinedClub = "TXT_00441";
	public const string ClubMembers = "TXT_00405";
	public const string ClubChatTab = "TXT_00427";
	public const string ManageClub = "TXT_00361";
	public const string ClubRequestsTab = "TXT_00327";
	public const string President = "TXT_00387";
	public const string VicePresident = "TXT_00388";
	/// <summary>
	/// The higher the number, the lower the rank: President is TXT_00387, VicePresident TXT_00388
	/// and this TXT_00389. One step further, TXT_00390 is ApplicantCannotJoin, so an unknown rank
	/// must not be turned into an id by adding.
	/// </summary>
	public const string OrdinaryMember = "TXT_00389";
	public const string RemoveMember = "TXT_00348";
	public const string RemoveMemberQuestion = "TXT_00353";
	public const string DemoteMember = "TXT_00349";
	public const string DemoteMemberQuestion = "TXT_00354";
	public const string PromoteMember = "TXT_00350";
	public const string PromoteMemberQuestion = "TXT_00355";
	public const string HandOverClub = "TXT_00351";
	/// <summary>
	/// A question has no fixed distance from its action: it is 5 higher for removing, demoting and
	/// promoting (TXT_00348 and TXT_00353), 1 higher here, 3 for leaving and 25 for dissolving.
	/// Adding 5 to HandOverClub gives TXT_00356, the button text Confirm.
	/// </summary>
	public const string HandOverClubQuestion = "TXT_00352";
	public const string LeaveClub = "TXT_00376";
	public const string LeaveClubQuestion = "TXT_00379";
	public const string DissolveClub = "TXT_00372";
	public const string DissolveClubQuestion = "TXT_00397";
	public const string RemovedFromClub = "TXT_00421";
	public const string ClubDissolved = "TXT_00422";
	public const string MemberOnline = "TXT_01056";
	/// <summary>
	/// The four texts for absent members, TXT_01132 to TXT_01135, go from recent to long ago, while
	/// MemberOnline is TXT_01056. Where hours turn into days, or days into "long ago", is not set
	/// here; the caller must decide it.
	/// </summary>
	public const string SeenWithinAnHour = "TXT_01132";
	public const string SeenHoursAgo = "TXT_01133";
	public const string SeenDaysAgo = "TXT_01134";
	public const string SeenLongAgo = "TXT_01135";
	public const string ClubMatchEndsIn = "TXT_00406";
	public const string ClubMatchMembersMissing = "TXT_00423";
	public const string NoClubMatchGroup = "TXT_00424";
	public const string WaitingForClubDraw = "TXT_00495";

	// Club news in the chat
	public const string ClubLooksForMembers = "TXT_00429";
	public const string ChatAuthorYou = "TXT_00437";
	public const string NewsMemberJoined = "TXT_00449";
	public const string NewsMemberLeft = "TXT_00450";
	public const string NewsMemberPromoted = "TXT_00451";
	public const string NewsMemberDemoted = "TXT_00452";
	public const string NewsClubHandedOver = "TXT_00453";
	/// <summary>
	/// The news of a removal depends on who did it, with one text for the president and one for the
	/// vice president. A caller needs that rank before it can choose, and there is no text for an
	/// ordinary member.
	/// </summary>
	public const string NewsRemovedByPresident = "TXT_00454";
	public const string NewsRemovedByVicePresident = "TXT_00455";
	public const string NewsClubRenamed = "TXT_00456";
	public const string NewsNoticeChanged = "TXT_00457";
	public const string NewsGroupAfterLowPlace = "TXT_00458";
	public const string NewsGroupAfterGoodPlace = "TXT_00459";

	// Mail
	public const string Mail = "TXT_00154";
	public const string WelcomeMail = "TXT_01019";
	public const string BetMail = "TXT_01169";

	// Lesson on the pitch
	public const string WelcomeToTraining = "TXT_00620";
	public const string HowToShootHard = "TXT_00756";
	public const string HowToShoot = "TXT_00985";
	public const string HowToDip = "TXT_00760";
	public const string HowToDipAgain = "TXT_00989";
	public const string TapCurlSkill = "TXT_00759";
	public const string WhatCurlSkillDoes = "TXT_00990";
	public const string HowToCurl = "TXT_00991";
	/// <summary>
	/// The ids don't follow the order of this list: HowToCurl is TXT_00991, this is TXT_00006 and
	/// SwipeToMarkNow is TXT_00992. Sorting by id would even put this text before WelcomeToTraining
	/// (TXT_00620).
	/// </summary>
	public const string HowToSave = "TXT_00006";
	public const string SwipeToMarkNow = "TXT_00992";
	public const string SwipeToMarkAgain = "TXT_00016";
	public const string SaveWithoutHelp = "TXT_00993";

	// Guides to the screens
	public const string FirstMatch = "TXT_00996";
	public const string KeepPlaying = "TXT_00634";
	public const string FansToNextStadium = "TXT_00656";
	public const string FirstFanLetter = "TXT_00632";
	public const string FreeChestInStore = "TXT_00672";
	public const string WhatChestsHold = "TXT_00622";
	public const string DressYourPlayer = "TXT_00628";
	public const string PutOnNewEquipment = "TXT_00633";
	public const string ChooseJersey = "TXT_01083";
	public const string ChangeYourLooks = "TXT_01138";
	public const string LookingGood = "TXT_01139";
	public const string NewSkills = "TXT_00621";
	public const string TapShootingSkill = "TXT_00623";
	public const string PickKeepingSkill = "TXT_00624";
	public const string SkillsReady = "TXT_00625";
	public const string UpgradeSkill = "TXT_01001";
	public const string InLeagueNow = "TXT_00994";
	public const string HowLeagueMoves = "TXT_00310";
	public const string HigherLeaguesPayMore = "TXT_00311";
	public const string CollectLeagueBonus = "TXT_01107";
	public const string JoinOrFoundClub = "TXT_00010";
	public const string WhatGoldenBallTasksBring = "TXT_01000";
	public const string NewTasksEveryDay = "TXT_01003";
	public const string HitTheTargets = "TXT_00657";
	public const string LastGoldenBall = "TXT_01002";
	/// <summary>
	/// From this constant to the end of the class, the ids contain words. Their form varies too:
	/// "TXT_Tutorial100" has no underscore before the number, while "TXT_Tutorial_Chest1" has a
	/// second word. Code that expects five digits after "TXT_" would fail on them.
	/// </summary>
	public const string TapYourLooks = "TXT_Tutorial100";
	public const string SavedEnoughForChest = "TXT_Tutorial_Chest1";
	public const string EquipmentChest = "TXT_Tutorial_Chest2";
	public const string LooksChest = "TXT_Tutorial_Chest3";
	public const string BiggestChest = "TXT_Tutorial_Chest4";
	public const string CareerIsOpen = "TXT_PveGuide1";
	public const string ChooseCareer = "TXT_PveGuide2";
	public const string CareerSignSaysTask = "TXT_PveGuide3";
	/// <summary>
	/// The number 4 is skipped: the career guides use 1, 2, 3, 5 and 6. A loop from 1 to 6 would
	/// ask for an id that has no constant here.
	/// </summary>
	public const string CareerMarks = "TXT_PveGuide5";
	public const string FiveTasksMakeLevel = "TXT_PveGuide6";
	public const string YourWinningStreak = "TXT_Winning_Streak_Guide1";
	public const string EachWinIsOneStep = "TXT_Winning_Streak_Guide2";
	public const string GoOnForBetterReward = "TXT_Winning_Streak_Guide3";
	public const string TakeRewardAndStartAgain = "TXT_Winning_Streak_Guide4";

	// Tips
	public const string FastSwipeTip = "TXT_Tip_01";
	public const string CurlTip = "TXT_Tip_02";
	public const string DipTip = "TXT_Tip_03";
	public const string CornersTip = "TXT_Tip_04";
	public const string StepAsideTip = "TXT_Tip_05";
	public const string DiveLaterTip = "TXT_Tip_06";
	public const string WindTip = "TXT_Tip_07";
	/// <summary>
	/// The tips above are numbered 01 to 07, then this one is 19. The number of tips in this list
	/// is therefore not the highest number.
	/// </summary>
	public const string ChallengeFriendsTip = "TXT_Tip_19";
	/// <summary>
	/// The hints are a different series from the tips: "TXT_GameTip01" and "TXT_Tip_01" are
	/// separate keys, and the same subject can have different numbers, as with StepAsideHint (03)
	/// and StepAsideTip (05). Both series write two digits, so an id built with "1" instead of "01"
	/// would not match.
	/// </summary>
	public const string PowerHint = "TXT_GameTip01";
	public const string FirstSavesHint = "TXT_GameTip02";
	public const string StepAsideHint = "TXT_GameTip03";
}
