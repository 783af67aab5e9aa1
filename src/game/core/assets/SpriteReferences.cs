using Engine;

namespace ZT4.Client;

/// <summary>The sprites of one folder.</summary>
public sealed class SpriteReferences(string folder)
{
	List<Sprite>? all;

	/// <summary>In the order of their names.</summary>
	public IReadOnlyList<Sprite> spriteReferences => all ??= Assets.LoadAll<Sprite>(folder);

	/// <summary>By file name; null when there is none.</summary>
	public Sprite? GetSprite(string name) => name.Length > 0 && !name.Contains('/') ? Assets.TryLoad<Sprite>($"{folder}/{name}") : null;
}
