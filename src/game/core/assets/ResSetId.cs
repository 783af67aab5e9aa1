namespace ZT4.Client;

/// <summary>Names of asset groups. All assets of a group are unloaded together.</summary>
public static class ResSetId
{
	/// <summary>The group of assets that stay loaded until the game closes.</summary>
	public const string Default = "default";

	/// <summary>The group of assets that are unloaded when the player leaves the career.</summary>
	public const string Pve = "pve";
}
