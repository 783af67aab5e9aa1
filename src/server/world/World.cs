using Base;
using Google.Protobuf;
using Google.Protobuf.Collections;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>Creates and connects all parts of the game server, such as the database, matchmaking and the leagues.</summary>
sealed class World : IDisposable
{
	readonly TimeProvider time;
	readonly List<IRecords> records = [];

	public Catalogues Catalogues { get; }

	public Settings Settings => Catalogues.Settings;

	public Store Store { get; }

	public Records<Player> Players { get; }

	public Scheduler Scheduler { get; }

	public Random Random { get; }

	/// <summary>The sessions of all players who are online, by player id.</summary>
	public Dictionary<uint, Session> Online { get; } = [];

	/// <summary>The encoded messages that the current request sends, in order.</summary>
	public List<(Session To, byte[] Frame)> Outbox { get; } = [];

	readonly List<Action> afterRequest = [];

	/// <summary>Sessions whose messages are sent after the next commit.</summary>
	public List<Session> SessionsToFlush { get; } = [];

	/// <summary>Encoded messages that never change, such as content tables.</summary>
	public Dictionary<IMessage, byte[]> CachedFrames { get; } = new(ReferenceEqualityComparer.Instance);

	public Names Names { get; }

	public NationCodes Nations { get; }

	public Accounts Accounts { get; }

	public Signatures Signatures { get; }

	public Bindings Bindings { get; }

	public PlayerCards PlayerCards { get; }

	public Outfits Outfits { get; }

	public Expiry Expiry { get; }

	public Energy Energy { get; }

	public Profiles Profiles { get; }

	public ClientSync ClientSync { get; }

	public Wallet Wallet { get; }

	public Gifts Gifts { get; }

	public Vip Vip { get; }

	public FanUnlocks FanUnlocks { get; }

	public Skills Skills { get; }

	public LoginAwards LoginAwards { get; }

	public DailyEnergy DailyEnergy { get; }

	public FanLetters FanLetters { get; }

	public LevelChests LevelChests { get; }

	public FreeChests FreeChests { get; }

	public LeagueChests LeagueChests { get; }

	public Wheels Wheels { get; }

	public Bets Bets { get; }

	public DailyShop DailyShop { get; }

	public Storefront Storefront { get; }

	public MoneyPacks MoneyPacks { get; }

	public GiftBags GiftBags { get; }

	public WeekBag WeekBag { get; }

	public CyclePacks CyclePacks { get; }

	public Offers Offers { get; }

	public HatPack HatPack { get; }

	public AdOffers AdOffers { get; }

	public Bonuses Bonuses { get; }

	public Careers Careers { get; }

	public Clubs Clubs { get; }

	public ClubMatches ClubMatches { get; }

	public ClubRobots ClubRobots { get; }

	public WorldChat WorldChat { get; }

	public ChatRules ChatRules { get; }

	public Invites Invites { get; }

	public Tasks Tasks { get; }

	public TargetGames TargetGames { get; }

	public DailyTasks DailyTasks { get; }

	public Streaks Streaks { get; }

	public Mailbox Mailbox { get; }

	public Leagues Leagues { get; }

	public Leaderboards Leaderboards { get; }

	public Robots Robots { get; }

	public Matches Matches { get; }

	public Matchmaker Matchmaker { get; }

	/// <summary>Whether the server was started with the developer tools.</summary>
	public bool IsDebug { get; }

	public World(ServerOptions options, TimeProvider time, int? seed)
	{
		IsDebug = options.Debug;
		this.time = time;
		Random = seed is { } value ? new(value) : new();
		Catalogues = new(Path.Combine(options.ContentFolder, "server"));
		Store = new(options.DataFolder, time);
		try
		{
			Players = AddRecords("player", Player.Parser, p => p.AddDefaults().MigrateFans());
			Scheduler = new(time);
			Names = new(this);
			Nations = new(Path.Combine(options.ContentFolder, "DataDesign"));
			Accounts = new(this);
			Signatures = new(options.DataFolder);
			Bindings = new(this);
			PlayerCards = new(this);
			Outfits = new(this);
			Expiry = new(this);
			Energy = new(this);
			Profiles = new(this);
			ClientSync = new(this);
			Wallet = new(this);
			Gifts = new(this);
			Vip = new(this);
			FanUnlocks = new(this);
			Skills = new(this);
			LoginAwards = new(this);
			DailyEnergy = new(this);
			FanLetters = new(this);
			LevelChests = new(this);
			FreeChests = new(this);
			LeagueChests = new(this);
			Wheels = new(this);
			Bets = new(this);
			DailyShop = new(this);
			Storefront = new(this);
			MoneyPacks = new(this);
			GiftBags = new(this);
			WeekBag = new(this);
			CyclePacks = new(this);
			Offers = new(this);
			HatPack = new(this);
			AdOffers = new(this);
			Bonuses = new(this);
			Careers = new(this);
			Clubs = new(this, options);
			ClubMatches = new(this);
			ClubRobots = new(this);
			WorldChat = new(this);
			ChatRules = new(this);
			Invites = new(this);
			Tasks = new(this);
			TargetGames = new(this);
			DailyTasks = new(this);
			Streaks = new(this);
			Mailbox = new(this);
			Robots = new(this, options);
			Leagues = new(this);
			Leaderboards = new(this);
			Matches = new(this);
			Matchmaker = new(this);
			ClientSync.ScheduleMidnight();
			Scheduler.Repeat(() => (Now / 3600 + 1) * 3600, Store.StartBackup);
		}
		catch
		{
			Store.Dispose();
			throw;
		}
	}

	/// <summary>Registers a type of database record. Changes to its records are saved at the end of each request.</summary>
	public Records<T> AddRecords<T>(string table, MessageParser<T> parser, Action<T>? upgrade = null) where T : class, IMessage<T>
	{
		var cache = new Records<T>(Store, table, parser, upgrade);
		records.Add(cache);
		return cache;
	}

	/// <summary>
	/// Saves the changes of all requests since the last commit. If this fails, these changes are lost and the method returns false.
	/// </summary>
	public bool Commit()
	{
		try
		{
			canStore |= Store.Commit();
			return true;
		}
		catch (Exception e) when (e is SqliteException or IOException)
		{
			Log.Error($"Can't save to the database: {e.Message}");
			canStore = false;
			Store.Rollback();
			ClearCaches();
			return false;
		}
	}

	void ClearCaches()
	{
		foreach (var cache in records)
			cache.ClearCache();
	}

	bool canStore = true;

	/// <summary>Whether the server can currently save changes. After a failure, each call tries to write to the database again.</summary>
	public bool CanStore() => canStore || RunRequest("test write", Store.TestWrite) && Commit();

	/// <summary>Sends a message to a player if they are online.</summary>
	public void Send(uint player, IMessage message)
	{
		if (Online.TryGetValue(player, out var session))
			session.Send(message);
	}

	public void SendToAll(IMessage message)
	{
		var frame = FrameWriter.Write(message);
		foreach (var session in Online.Values)
			if (session.HasLoadedProfile)
				session.Send(frame);
	}

	/// <summary>Finds a player or a robot.</summary>
	public Player? FindAnyone(uint id) => Robots.Find(id) ?? Players.Find(id);

	/// <summary>The current Unix time in seconds.</summary>
	public long Now => time.GetUtcNow().ToUnixTimeSeconds();

	/// <summary>
	/// Returns the player's counters for today, such as the number of watched videos. The first call of a new day resets them, and mails
	/// the player the rewards that they haven't claimed.
	/// </summary>
	public MapField<string, int> DailyCounters(Player player)
	{
		if (IsOutdated(player.Today.Day, Day))
		{
			var last = player.Today;
			player.Today = new() { Day = Day };
			if (last.Day != 0)
				Mailbox.PostUnclaimedRewards(player,
				[
					.. DailyTasks.UnclaimedRewards(last.Counts),
					.. LoginAwards.UnclaimedRewards(player, last.Counts),
					.. Careers.UnpaidRewards(player, last.Counts),
				]);
		}
		return player.Today.Counts;
	}

	/// <summary>The number of days since 1970.</summary>
	public long Day => Now / 86400;

	/// <summary>
	/// Whether a daily or weekly counter must be reset because a new day or week has begun. If the server's clock is set back, a counter's
	/// date can be slightly in the future. Such a counter isn't reset, because players could then claim their rewards twice.
	/// </summary>
	public static bool IsOutdated(long counted, long present) => counted < present || counted > present + 2;

	/// <summary>
	/// Returns how much of a waiting time is left, in seconds. Returns 0 if the end is too far in the future, because it must have been
	/// stored while the clock was wrong.
	/// </summary>
	/// <param name="until">When the wait ends, as Unix time in seconds</param>
	/// <param name="longest">The longest possible wait, in seconds</param>
	public long RemainingWait(long until, long longest) => until - Now is > 0 and var left && left <= longest + 3600 ? Math.Min(left, longest) : 0;

	/// <summary>When the next day begins for all players, as Unix time in seconds.</summary>
	public long NextMidnight => (Now / 86400 + 1) * 86400;

	/// <summary>The server's clock for timeouts, in milliseconds. It pauses while the server is stalled.</summary>
	public long ActiveMilliseconds => Scheduler.ActiveMilliseconds;

	/// <summary>
	/// Starts a time budget for one kind of work, such as handling messages. When it's used up, the caller should leave the remaining work
	/// for the server's next step.
	/// </summary>
	public TimeSlice StartTimeSlice(double milliseconds) => new(time, milliseconds);

	/// <summary>
	/// Runs an action after the current request, but only if the request succeeds. Use this for changes in memory that can't be undone if
	/// the request fails.
	/// </summary>
	public void AfterRequest(Action change) => afterRequest.Add(change);

	/// <summary>
	/// Handles a request. Its changes are saved with the next commit, and its messages are sent after that. If the request throws an
	/// exception, changes and messages are discarded and the method returns false.
	/// </summary>
	public bool RunRequest(string description, Action request)
	{
		try
		{
			request();
			Tasks.SendChanges();
			foreach (var cache in records)
				cache.Save();
			Store.KeepRequestChanges();
			foreach (var change in afterRequest)
				change();
			foreach (var (to, frame) in Outbox)
				to.QueueFrame(frame);
			return true;
		}
		catch (InvalidProtocolBufferException e)
		{
			Log.Warn($"{description}: {e.Message}");
			UndoRequest();
			return false;
		}
		catch (Exception e) when (e is SqliteException or IOException)
		{
			// If the disk is full, the database loses all changes since the last commit. Clear the cached records, because they still
			// contain these changes.
			Log.Error($"{description}: {e.Message}");
			UndoRequest();
			ClearCaches();
			return false;
		}
		catch (Exception e)
		{
			Log.Error(e, description);
			UndoRequest();
			return false;
		}
		finally
		{
			Outbox.Clear();
			afterRequest.Clear();
		}
	}

	void UndoRequest()
	{
		foreach (var cache in records)
			cache.Discard();
		Store.UndoRequest();
	}

	public void Dispose() => Store.Dispose();
}
