namespace ZT4.Client;

/// <summary>The practice in which a shot has to be fast enough.</summary>
public static class VC_OperateGuide2
{
	/// <summary>Kilometres an hour.</summary>
	public const int maxSpeed = 75;
}
