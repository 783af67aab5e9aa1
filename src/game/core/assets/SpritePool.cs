using System.Text.RegularExpressions;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Sprites by path, and the players' head icons.</summary>
public sealed partial class SpritePool : Singleton<SpritePool>
{
	const int needCachedCount = 200;

	/// <summary>Head icons, by the number of the picture.</summary>
	readonly OrderedDictionary<string, Sprite> headIcons = [];

	static string cachedHeadIconPath => Path.Combine(Stored.Folder, "headIcons");

	/// <summary>The number in the address of a social network's picture.</summary>
	[GeneratedRegex("/([0-9]+)/picture.+")]
	private static partial Regex faceBookId();

	[GeneratedRegex("^[0-9]+$")]
	private static partial Regex PictureId();

	/// <summary>Reads the stored head icons.</summary>
	public void Initail()
	{
		if (!Directory.Exists(cachedHeadIconPath))
			return;
		foreach (var id in Directory.EnumerateFiles(cachedHeadIconPath, "*.png").Select(f => Path.GetFileNameWithoutExtension(f)).Where(f => PictureId().IsMatch(f)).Take(needCachedCount))
			LoadHeadIconFromCacheFile(id);
	}

	/// <summary>A sprite by the path of its folder and its name; null when there is none.</summary>
	public Sprite? GetSprite(string path) => path.Contains('/') ? Assets.TryLoad<Sprite>(path) : headIcons.GetValueOrDefault(path);

	void AddToCachedPool(string id, Sprite sprite)
	{
		headIcons[id] = sprite;
		if (headIcons.Count <= needCachedCount)
			return;
		// The oldest tenth goes.
		for (var i = needCachedCount / 10; i > 0; i--)
			headIcons.RemoveAt(0);
	}

	/// <summary>Gives a head to a call back: the portrait of a look, else the picture of that name. When there is none it is not called.</summary>
	public void SetHeadIcon(Action<Texture>? action, string iconName, EquipedAppearanceData? appearanceData = null)
	{
		if (appearanceData != null)
			HeadSculpture.Instance?.RequestHeadSculpture(appearanceData, action);
		else if (action != null && GetHeadIcon(iconName) is { } texture)
			Fault.Guard(action, texture, $"The head icon {iconName}");
	}

	/// <summary>Stores a head icon whose name is a picture's number.</summary>
	public void CahceHeadIconToDisk(Sprite sprite)
	{
		if (PictureId().IsMatch(sprite.Name))
			SafeFile.Write(Path.Combine(cachedHeadIconPath, sprite.Name + ".png"), Bitmaps.Encode(sprite.GetTexture(0, 0)));
	}

	// The name comes from other players, so it must be a plain one.
	Texture? GetHeadIcon(string iconName)
	{
		if (iconName.Contains("avatar", StringComparison.OrdinalIgnoreCase))
			return iconName.AsSpan().IndexOfAny('/', '\\') < 0 && !iconName.Contains("..") ? Assets.TryLoad<Texture>("HeadTexture/" + iconName) : null;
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
