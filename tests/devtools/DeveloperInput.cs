using Engine;

namespace Tests;

/// <summary>How a developer uses the tools.</summary>
static class DeveloperInput
{
	public static void Choose(this GameUnderTest game, string list, string option)
	{
		var at = Array.IndexOf(game.Find(list)!.Get<Dropdown>()!.Options, option);
		game.Tap(list);
		game.Tap($"Option{at}");
	}

	/// <summary>Writes over what stands in a field.</summary>
	public static void Write(this GameUnderTest game, string field, string text)
	{
		game.Tap(field);
		game.Type(text);
		game.Press("Enter");
	}
}
