namespace ZT4.Client;

public static class VC_OperateGuide2
{
	/// <summary>The speed that the shot has to reach, in km/h.</summary>
	public const int maxSpeed = 75;
}
