using System.Runtime.InteropServices;
using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>One of the two players in a match, who can be a robot.</summary>
sealed class Side(World world, PlayerData profile, bool hasStake)
{
	/// <summary>The player's profile as the opponent sees it. Its attributes don't change during the match.</summary>
	public PlayerData Profile => profile;

	public uint Id => profile.Id;

	public bool IsRobot => profile.IsRobot;

	/// <summary>Whether the player can win or lose coins, fans and points in this match.</summary>
	public bool HasStake => hasStake;

	public long Fans => profile.Fans;

	public bool IsHome { get; set; }

	public int Shots { get; set; }

	/// <summary>The results of the player's shots; true stands for a goal.</summary>
	public List<bool> ShotResults { get; } = [];

	public int Goals => ShotResults.Count(static isGoal => isGoal);

	/// <summary>
	/// How much extra time the player can still use in this match after exceeding the usual time limits, in seconds. See <see
	/// cref="TimeLimit"/>.
	/// </summary>
	public double Reserve { get; set; } = world.Matches.Times.Reserve;

	public MatchStatistics Statistics { get; } = new();

	/// <summary>How many fans the player's club has gained through this match.</summary>
	public int ClubFans { get; set; }

	// The current round

	/// <summary>Whether the current shot was a goal according to this player's client, or null before its report.</summary>
	public bool? ReportedGoal { get; set; }

	/// <summary>Whether the player's client is ready for the next round.</summary>
	public bool IsReady { get; set; }

	/// <summary>Whether the player's client has started to show the result of the round.</summary>
	public bool ShowsResult { get; set; }

	/// <summary>How many skills the player has used in the current round.</summary>
	public int SkillsUsed { get; set; }

	/// <summary>The skills that the player has used for the current shot. They stay active if the shot is taken again.</summary>
	public List<UseSkillMsg> Skills { get; } = [];

	/// <summary>Records the player's actions in the current round, so that robots can replay them.</summary>
	public RoundData Recording { get; private set; } = new();

	public void BeginRound(bool isRepeated)
	{
		if (!isRepeated)
			Skills.Clear();
		IsReady = ShowsResult = false;
		ReportedGoal = null;
		SkillsUsed = 0;
		Recording = new();
	}

	/// <summary>Returns one of the player's attributes, such as power, including the effects of skills.</summary>
	/// <param name="tuningValues">Names of the tuning values with which skills increase this attribute, such as "Stat_Power"</param>
	public double AttributeWithSkills(Func<FinalAttr, int> attribute, params string[] tuningValues) =>
		(profile.Attributes is { } attributes ? attribute(attributes) : 0)
		+ tuningValues.Sum(value => world.Catalogues.Skills.AttributeBonus(Skills, value));

	/// <summary>When the rate limit allows the player's next command of each type, in milliseconds of the server's clock.</summary>
	readonly Dictionary<Type, long> nextCommands = [];

	/// <summary>Checks and updates the rate limit for commands of this type.</summary>
	public bool TryAcquireCommand(Type command, RateLimit rateLimit) =>
		rateLimit.TryAcquire(ref CollectionsMarshal.GetValueRefOrAddDefault(nextCommands, command, out _), world.ActiveMilliseconds);

	// The connection

	public Presence Presence { get; set; }

	/// <summary>Whether the player has left the match for good.</summary>
	public bool HasLeft => Presence is Presence.Left or Presence.LeftByDisconnect;

	/// <summary>Whether the player chose to give up.</summary>
	public bool HasGivenUp { get; set; }

	public bool IsDisconnected => Presence is Presence.Disconnected or Presence.Awaited or Presence.LeftByDisconnect;

	/// <summary>Whether the match has to continue without the player for now.</summary>
	public bool IsAbsent => Presence is Presence.Awaited or Presence.WaitingForRound;

	/// <summary>Whether the player has reconnected and is waiting for the match to continue.</summary>
	public bool IsReturning => Presence is Presence.WaitingForRound or Presence.Returning;

	/// <summary>
	/// The timer that ends the match if the disconnected player doesn't return in time. After the player has returned, this timer checks
	/// repeatedly whether the current round is over, so that the player can join the next one.
	/// </summary>
	public Scheduler.Timer? ReconnectTimer { get; set; }

	/// <summary>How many times the player has lost the connection in this match.</summary>
	public int Disconnects { get; set; }

	public bool CanContinue => IsRobot || IsReady && !IsAbsent;

	public bool IsReachable => !HasLeft && !IsAbsent;

	public Session? Session => IsRobot ? null : world.Online.GetValueOrDefault(Id);

	public void Send(IMessage message)
	{
		if (IsReachable)
			Session?.Send(message);
	}
}
