namespace ZT4.Client;

/// <summary>The types of temporary packs that are sold for real money.</summary>
public enum IapPackType
{
	Upgrade, Stadium, PveEnergy, WinningStreak, Encourage, TicketUpperLimit, TicketSupply, AdvanceEquipBall, AdvanceEquipJersey, AdvanceEquipShorts,
}
