using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The medal that the player has chosen for their own profile. The choice is only saved on this device, so other players don't see the
/// medal.
/// </summary>
public static class Medal
{
	public const int Count = 20;

	static string Key => "Medal" + DataCenter.Instance.MyId.ToString(CultureInfo.InvariantCulture);

	/// <summary>The index of the chosen medal, or -1 if there is none.</summary>
	public static int Selected
	{
		get => SavedSettings.GetInt(Key, -1) is var medal and >= 0 and < Count ? medal : -1;
		set => SavedSettings.Set(Key, value);
	}

	public static string ImagePath(int medal) => string.Create(CultureInfo.InvariantCulture, $"UI/kit/medal-{medal + 1:00}");
}
