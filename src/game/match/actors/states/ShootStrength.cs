namespace ZT4.Client;

/// <summary>Which kick the shooter shows.</summary>
public enum ShootStrength
{
	/// <summary>Time ran out.</summary>
	Clumsy,
	PowerLeve1,
	PowerLevel2,
	PowerLevel3,
	PowerLevel4,
	/// <summary>From the spot, in career levels.</summary>
	PVE,
}
