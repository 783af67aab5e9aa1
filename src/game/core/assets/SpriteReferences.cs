using Engine;

namespace ZT4.Client;

/// <summary>Gives access to all sprites in a folder.</summary>
public sealed class SpriteReferences(string folder)
{
	List<Sprite>? sprites;

	/// <summary>All sprites of the folder, sorted by name.</summary>
	public IReadOnlyList<Sprite> spriteReferences => sprites ??= Assets.LoadAll<Sprite>(folder);

	/// <summary>Returns a sprite by its file name, or null if it doesn't exist.</summary>
	public Sprite? GetSprite(string name) => name.Length > 0 && !name.Contains('/') ? Assets.TryLoad<Sprite>($"{folder}/{name}") : null;
}
