namespace ZT4.Client;

public static class VC_OperateGuide2
{
	/// <summary>The target speed for a shot on the tutorial's power bar, in km/h.</summary>
	public const int maxSpeed = 75;
}
