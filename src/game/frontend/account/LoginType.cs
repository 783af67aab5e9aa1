namespace ZT4.Client;

/// <summary>How a player proves who he is.</summary>
public static class LoginType
{
	/// <summary>The game's own account: the key that this machine keeps. Guests have one too.</summary>
	public const string Velmora = "Velmora";

	public const string DouYin = "DouYin", TouTiao = "TouTiao", Google = "Google", Facebook = "Facebook", QQ = "QQ", Gamecenter = "Gamecenter";
}
