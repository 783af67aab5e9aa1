using System.Runtime.InteropServices;
using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>One of the two players of a match, person or robot.</summary>
sealed class Side(World world, PlayerData card, bool atStake)
{
	/// <summary>As the opponent sees him. Attributes are those of the moment in which the match was formed.</summary>
	public PlayerData Card => card;

	public uint Id => card.Id;

	public bool IsRobot => card.IsRobot;

	/// <summary>False for who had no energy left: he neither pays nor wins anything.</summary>
	public bool AtStake => atStake;

	public long Fans => card.Fans;

	public bool IsHome { get; set; }

	public int Shots { get; set; }

	/// <summary>His rounds as shooter that are settled: true for a goal.</summary>
	public List<bool> Kicks { get; } = [];

	public int Goals => Kicks.Count(static isGoal => isGoal);

	/// <summary>Seconds that are left of the match's reserve; see <see cref="Allowance"/>.</summary>
	public double Reserve { get; set; } = world.Matches.Times.Reserve;

	/// <summary>What he says of the running round.</summary>
	public bool? Report { get; set; }

	/// <summary>He can take the first, or the next, round.</summary>
	public bool IsReady { get; set; }

	/// <summary>The round's result is on his screen.</summary>
	public bool ShowsResult { get; set; }

	/// <summary>In the running round.</summary>
	public int SkillsUsed { get; set; }

	/// <summary>What he has used for the running kick, also before it was taken again.</summary>
	public List<UseSkillMsg> Skills { get; } = [];

	/// <summary>How good he is in the running round.</summary>
	/// <param name="own">without a skill</param>
	/// <param name="raised">the tuning values that stand for it; skills add to them</param>
	public double AttributeWithSkills(Func<FinalAttr, int> own, params string[] raised) =>
		(card.Attributes is { } attributes ? own(attributes) : 0) + raised.Sum(value => world.Catalogues.Skills.Sum(Skills, value));

	public MatchStatistics Statistics { get; } = new();

	/// <summary>What he does in the running round, frame by frame.</summary>
	public RoundData Round { get; private set; } = new();

	/// <summary>When he may give the next command of each kind.</summary>
	readonly Dictionary<Type, long> nextCommands = [];

	/// <summary>Counts a command; false when they come faster than any game sends them.</summary>
	public bool IsWithinRate(Type command, RateLimit pace) =>
		pace.TryAcquire(ref CollectionsMarshal.GetValueRefOrAddDefault(nextCommands, command, out _), world.Milliseconds);

	/// <summary>Fans that the match has brought his club.</summary>
	public int ClubFans { get; set; }

	/// <summary>He has gone for good: nothing more is said to him.</summary>
	public bool HasLeft { get; set; }

	/// <summary>He has gone of his own free will.</summary>
	public bool HasGivenUp { get; set; }

	/// <summary>His link is broken, whether or not the match waits for him.</summary>
	public bool IsDisconnected { get; set; }

	/// <summary>Runs while his link is broken and the match waits for him.</summary>
	public Scheduler.Timer? ReconnectTimer { get; set; }

	public bool IsAway => ReconnectTimer != null;

	/// <summary>He has come back and waits for the match to go on.</summary>
	public bool IsInHub { get; set; }

	/// <summary>How often his link broke in this match.</summary>
	public int Disconnects { get; set; }

	/// <summary>How far his game is in the running round, as it has reported.</summary>
	public uint Frame { get; set; }

	/// <summary>Where he can have been as keeper in the running round.</summary>
	public KeeperReach Reach { get; private set; } = new();

	public bool CanGoOn => IsRobot || IsReady && !IsAway;

	public bool IsReachable => !HasLeft && !IsAway;

	/// <param name="isRepeated">it is the same kick</param>
	public void BeginRound(bool isRepeated)
	{
		if (!isRepeated)
			Skills.Clear();
		IsReady = ShowsResult = false;
		Report = null;
		SkillsUsed = 0;
		Frame = 0;
		Reach = new();
		Statistics.BeginRound();
		Round = new();
	}

	public Session? Session => IsRobot ? null : world.Online.GetValueOrDefault(Id);

	public void Send(IMessage message)
	{
		if (IsReachable)
			Session?.Send(message);
	}
}
