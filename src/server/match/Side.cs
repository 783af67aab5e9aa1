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

	public int Goals { get; set; }

	/// <summary>What he says of the running round.</summary>
	public bool? Report { get; set; }

	/// <summary>He can take the first, or the next, round.</summary>
	public bool IsReady { get; set; }

	/// <summary>The round's result is on his screen.</summary>
	public bool ShowsResult { get; set; }

	public int SkillsUsed { get; set; }

	public Deeds Deeds { get; } = new();

	/// <summary>In Unix milliseconds.</summary>
	public long LastEmotion { get; set; }

	/// <summary>Fans that the match has brought his club.</summary>
	public int ClubFans { get; set; }

	public bool HasLeft { get; set; }

	public Session? Session => IsRobot ? null : world.Online.GetValueOrDefault(Id);

	public void Send(IMessage message)
	{
		if (!HasLeft)
			Session?.Send(message);
	}
}
