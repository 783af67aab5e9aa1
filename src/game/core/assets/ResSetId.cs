namespace ZT4.Client;

/// <summary>Names of asset groups. Any other name creates a new group.</summary>
public static class ResSetId
{
	/// <summary>For assets that stay loaded until the game closes.</summary>
	public const string Default = "default";

	/// <summary>For assets that a career level needs.</summary>
	public const string Pve = "pve";
}
