using System.Text.RegularExpressions;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Loads sprites, and caches the profile pictures of other players.</summary>
public sealed partial class SpritePool : Singleton<SpritePool>
{
	const int needCachedCount = 200;

	/// <summary>Cached profile pictures, by their number.</summary>
	readonly OrderedDictionary<string, Sprite> headIcons = [];

	static string cachedHeadIconPath => Path.Combine(SavedSettings.Folder, "headIcons");

	/// <summary>Extracts the number of a profile picture from its URL.</summary>
	[GeneratedRegex("/([0-9]+)/picture.+")]
	private static partial Regex faceBookId();

	[GeneratedRegex("^[0-9]+$")]
	private static partial Regex PictureId();

	/// <summary>Loads the profile pictures that were saved on this device.</summary>
	public void Initail()
	{
		if (!Directory.Exists(cachedHeadIconPath))
			return;
		foreach (var id in Directory.EnumerateFiles(cachedHeadIconPath, "*.png").Select(f => Path.GetFileNameWithoutExtension(f))
			.Where(f => PictureId().IsMatch(f)).Take(needCachedCount))
			LoadHeadIconFromCacheFile(id);
	}

	/// <summary>Returns a sprite by its path, or a cached profile picture by its number. Returns null if the image isn't found.</summary>
	public Sprite? GetSprite(string path) => path.Contains('/') ? Assets.TryLoad<Sprite>(path) : headIcons.GetValueOrDefault(path);

	void AddToCachedPool(string id, Sprite sprite)
	{
		headIcons[id] = sprite;
		if (headIcons.Count <= needCachedCount)
			return;
		// The cache is full: remove the oldest tenth.
		for (var i = needCachedCount / 10; i > 0; i--)
			headIcons.RemoveAt(0);
	}

	/// <summary>
	/// Passes a player's picture to a callback. This is either a portrait of their character or their profile picture. The callback isn't
	/// called if the picture doesn't exist.
	/// </summary>
	/// <param name="appearanceData">The appearance of the character in the portrait, or null to load the profile picture instead</param>
	public void SetHeadIcon(Action<Texture>? action, string iconName, EquipedAppearanceData? appearanceData = null)
	{
		if (appearanceData != null)
			HeadSculpture.Instance?.RequestHeadSculpture(appearanceData, action);
		else if (action != null && GetHeadIcon(iconName) is { } texture)
			Fault.Guard(action, texture, $"The head icon {iconName}");
	}

	/// <summary>
	/// Saves another player's profile picture on this device. Does nothing if the picture's name isn't a number, because saved pictures are
	/// found by their number.
	/// </summary>
	public void CahceHeadIconToDisk(Sprite sprite)
	{
		if (PictureId().IsMatch(sprite.Name))
			SafeFile.Write(Path.Combine(cachedHeadIconPath, sprite.Name + ".png"), Bitmaps.Encode(sprite.GetTexture(0, 0)));
	}

	// Check the name of the profile picture, because another player could choose a name that leads to a file in a different folder.
	Texture? GetHeadIcon(string iconName)
	{
		if (iconName.Contains("avatar", StringComparison.OrdinalIgnoreCase))
			return iconName.AsSpan().IndexOfAny('/', '\\') < 0 && !iconName.Contains("..")
				? Assets.TryLoad<Texture>("HeadTexture/" + iconName)
				: null;
		if (faceBookId().Match(iconName) is not { Success: true, Groups: [_, { Value: var id }] })
			return null;
		return (headIcons.GetValueOrDefault(id) ?? LoadHeadIconFromCacheFile(id)) is { } sprite ? sprite.GetTexture(0, 0) : null;
	}

	Sprite? LoadHeadIconFromCacheFile(string headIconId)
	{
		var file = Path.Combine(cachedHeadIconPath, headIconId + ".png");
		if (!File.Exists(file) || CoordinateSysExt.ConvertToSprite(Bitmaps.Decode(File.ReadAllBytes(file))) is not { } sprite)
			return null;
		AddToCachedPool(headIconId, sprite);
		return sprite;
	}
}
