namespace ZT4.Client;

/// <summary>The types of temporary packs. Each type is offered on a different occasion.</summary>
public enum IapPackType
{
	Upgrade, Stadium, PveEnergy, WinningStreak, Encourage, TicketUpperLimit, TicketSupply, AdvanceEquipBall, AdvanceEquipJersey, AdvanceEquipShorts,
}
