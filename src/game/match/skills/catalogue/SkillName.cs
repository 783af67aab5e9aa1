namespace ZT4.Client;

/// <summary>The skills that the match code refers to by name.</summary>
public enum SkillName
{
	None = 0,
	PowerBall = 1,
	PlayerWall = 2,
	BannaBall = 3,
	Tomato = 4,
	EnergyBar = 5,
	EnergyDrink = 6,
	Chain = 9,
	Streaker = 14,
	Smoke = 16,
	Vortex = 17,
	ShrinkGoal = 20,
	Hammer = 21,
	BigMan = 23,
	FakeBall = 26,
	IgnoreWindBall = 27,
	BreakShoe = 29,
	FastMove = 32,
}
