namespace ZT4.Client;

public static class VC_OperateGuide2
{
	/// <summary>
	/// The target speed of a tutorial exercise that no longer exists, in km/h. The power bar still contains a hidden mark for this speed.
	/// </summary>
	public const int maxSpeed = 75;
}
