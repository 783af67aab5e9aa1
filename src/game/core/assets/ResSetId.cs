namespace ZT4.Client;

/// <summary>Names of asset groups, whose assets are loaded and unloaded together.</summary>
public static class ResSetId
{
	/// <summary>The group for assets that stay loaded until the game closes.</summary>
	public const string Default = "default";

	/// <summary>The group for assets of the current career level.</summary>
	public const string Pve = "pve";
}
