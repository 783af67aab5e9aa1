using Zt4Proto;

namespace Server;

/// <summary>
/// One round of a match. If a shot has to be taken again, this is a new round with the same players, kick spot and wind.
/// </summary>
sealed class Round
{
	readonly World world;
	SyncShootingCmdMsg? command;

	public Side Shooter { get; }

	public Side Keeper { get; }

	/// <summary>The kick spot, from 1 to 10.</summary>
	public int Spot { get; }

	/// <summary>The wind, or null if there is none.</summary>
	public MsgVector3? Wind { get; }

	public FrameSync Frames { get; }

	public RoundClock Clock { get; }

	/// <summary>The part of the goal that the keeper could reach in this round, with all their steps and dives.</summary>
	public KeeperReach Reach { get; } = new();

	/// <summary>The path of the shot, as calculated by the server.</summary>
	public ShotPath Path { get; private set; }

	public bool HasShot => command != null;

	/// <summary>Whether a skill is active in this round. If so, the server can't predict the path of the ball.</summary>
	public bool HasSkills => Shooter.Skills.Count + Keeper.Skills.Count > 0;

	/// <summary>Whether the shot has certainly missed the goal.</summary>
	public bool IsWide => Path.IsWide && !HasSkills;

	public Round(World world, Side shooter, Side keeper, int spot, MsgVector3? wind)
	{
		this.world = world;
		(Shooter, Keeper, Spot, Wind) = (shooter, keeper, spot, wind);
		Frames = new(world, shooter, keeper);
		Clock = new(world, shooter, keeper, Frames);
	}

	/// <summary>Returns a new round in which the shot is taken again.</summary>
	public Round Repeat() => new(world, Shooter, Keeper, Spot, Wind);

	/// <param name="shot">The shooter's command. The server has already corrected an impossible speed</param>
	public void Shoot(SyncShootingCmdMsg shot, ShotPath path) => (command, Path) = (shot, path);

	/// <summary>Tells the shooter's client in which frame the ball starts to fly. Does nothing if there was no shot yet.</summary>
	/// <param name="frame">The frame that the keeper's client has chosen</param>
	public void ConfirmShot(uint frame)
	{
		if (command != null)
			Frames.ConfirmShot(command, frame);
	}
}
