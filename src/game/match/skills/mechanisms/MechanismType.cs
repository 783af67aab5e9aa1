namespace ZT4.Client;

/// <summary>The types of skill effects. The numbers are the same as in the "type" column of Skill_EffectInst.csv.</summary>
public enum MechanismType
{
	MUpdateSelfData = 401,
	MUpdateOPPData = 402,
	MAddObstacle = 403,
	MAddEffect = 404,
	MChangeModelProperties = 405,
	MThrowItem = 406,
	MScreenEffect = 407,
	MPlayAnimation = 408,
	MIgnoreCollider = 409,
	MPlaysound = 410,
	MTimeScale = 411,
	MChangeBallAcc = 412,
	MStopEffect = 413,
	MTimeLimit = 414,
	MDistanceDelegate = 415,
	MChangePlayerModleTexture = 416,
}
