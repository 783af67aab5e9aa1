namespace ZT4.Client;

/// <summary>The occasions on which a temporary pack is offered.</summary>
public enum IapPackType
{
	Upgrade, Stadium, PveEnergy, WinningStreak, Encourage, TicketUpperLimit, TicketSupply, AdvanceEquipBall, AdvanceEquipJersey, AdvanceEquipShorts,
}
