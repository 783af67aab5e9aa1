namespace ZT4.Client;

public static class VC_OperateGuide2
{
	/// <summary>
	/// The target speed that the power bar marked in the tutorial's second exercise, in km/h. This exercise no longer exists.
	/// </summary>
	public const int maxSpeed = 75;
}
