namespace ZT4.Client;

/// <summary>The login methods.</summary>
public static class LoginType
{
	/// <summary>An account of the game itself, such as a guest account. All other login methods use an external service.</summary>
	public const string Velmora = "Velmora";

	public const string DouYin = "DouYin", TouTiao = "TouTiao", Google = "Google", Facebook = "Facebook", QQ = "QQ", Gamecenter = "Gamecenter";
}
