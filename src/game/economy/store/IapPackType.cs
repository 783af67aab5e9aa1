namespace ZT4.Client;

/// <summary>On what occasion a pack is offered.</summary>
public enum IapPackType
{
	Upgrade, Stadium, PveEnergy, WinningStreak, Encourage, TicketUpperLimit, TicketSupply, AdvanceEquipBall, AdvanceEquipJersey, AdvanceEquipShorts,
}
