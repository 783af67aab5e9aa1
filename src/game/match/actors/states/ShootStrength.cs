namespace ZT4.Client;

/// <summary>The strength of a shot. It determines the shooter's animation.</summary>
public enum ShootStrength
{
	/// <summary>The time to shoot ran out.</summary>
	Clumsy,
	PowerLeve1,
	PowerLevel2,
	PowerLevel3,
	PowerLevel4,
	/// <summary>A shot without a run-up, in career levels.</summary>
	PVE,
}
