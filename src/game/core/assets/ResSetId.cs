namespace ZT4.Client;

/// <summary>Names of the asset sets. Any other name makes a further set.</summary>
public static class ResSetId
{
	/// <summary>Stays as long as the game.</summary>
	public const string Default = "default";

	/// <summary>For one career level.</summary>
	public const string Pve = "pve";
}
