/*
 * Keys under which ZT4.ObjectPool keeps a template and its unused nodes.
 */
namespace ZT4;

public enum PoolType
{
	SkillItem = 0,
	SkillGroove = 1,
	NoSkillGroove = 2,
	NotUnlockGroove = 3,
	Flag = 4,
	PlanerShadowCamera = 5,
	BaseAppearancePrefab = 6,
	JerseyPrefab = 7,
	JerseyNumberPrefab = 8,
	SelectJerseyPrefab = 9,
	VC_Equip = 10,
}
