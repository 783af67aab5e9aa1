/*
 * Numbers tutorial kinds from 0, so an unset field means TT_NONE.
 */
namespace Zt4Proto;

public enum E_TUTORIAL_TYPE
{
	TT_NONE,
	TT_BASE,
	TT_CURVE_BALL,
	TT_SPOON_BALL,
}
