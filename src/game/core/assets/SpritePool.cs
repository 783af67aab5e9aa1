using System.Text.RegularExpressions;
using Common;
using Engine;

namespace ZT4.Client;

/// <summary>Sprites by path, and the players' head icons.</summary>
public sealed partial class SpritePool : Singleton<SpritePool>
{
	const string StandIn = "UI/CostumeIcon/icon_default";

	readonly Dictionary<string, Sprite> cachedSprites = [];

	/// <summary>A sprite by the path of its folder and its name; null when there is none.</summary>
	public Sprite? GetSprite(string path)
	{
		if (cachedSprites.TryGetValue(path, out var known))
			return known;
		if (!path.Contains('/'))
			return null;
		var sprite = Assets.Exists(path) ? Assets.Load<Sprite>(path) : null;
		if (sprite != null)
			cachedSprites[path] = sprite;
		return sprite;
	}

	public Sprite? GetSpriteInCache(string path) => cachedSprites.GetValueOrDefault(path);

	public string GetAtlasPath(string path) => path[..Math.Max(0, path.LastIndexOf('/'))];

	/// <summary>Forgets all whose path contains the text.</summary>
	public void RemoveSprites(string path)
	{
		foreach (var key in cachedSprites.Keys.Where(k => k.Contains(path, StringComparison.Ordinal)).ToArray())
			cachedSprites.Remove(key);
	}
}
