namespace ZT4.Client;

/// <summary>The login methods.</summary>
public static class LoginType
{
	/// <summary>The game's own account, for example a guest account.</summary>
	public const string Velmora = "Velmora";

	public const string DouYin = "DouYin", TouTiao = "TouTiao", Google = "Google", Facebook = "Facebook", QQ = "QQ", Gamecenter = "Gamecenter";
}
