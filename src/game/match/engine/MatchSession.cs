namespace ZT4.Client;

/// <summary>What belongs to one match. The next one begins with a session of its own, so nothing of the last is left over.</summary>
public sealed class MatchSession
{
	/// <summary>A friendly match between players who invited each other: no fee, no coins.</summary>
	public bool IsInviteFight { get; init; }

	/// <summary>How many rounds they have agreed on.</summary>
	public uint InviteFightRounds { get; init; } = 3;

	public bool CanUseSkill { get; set; } = true;

	/// <summary>It was entered without energy and brings no reward.</summary>
	public bool WithoutEnergy { get; init; }

	public bool Won { get; set; }

	/// <summary>Replays shown so far.</summary>
	public int Replays { get; set; }

	/// <summary>The rewards' window was closed; the fireworks stop.</summary>
	public bool RewardsSeen { get; set; }
}
