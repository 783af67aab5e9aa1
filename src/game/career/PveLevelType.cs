/*
 * Tells career tasks of one mode apart; PveKind.All holds one entry per value.
 */
namespace ZT4.Client;

public enum PveLevelType
{
	Keeping_Normal,
	Keeping_Series,
	Keeping_Skill,
	Keeping_SightBlocked,
	Shooting_Normal,
	Shooting_Series,
	Shooting_Skill,
	Target_Fixed,
	Target_Moved,
	Blocking_Fixed,
	Blocking_Moved,
	Blocking_Combine,
	KnockDown_Chair,
	KnockDown_Ground,
}
