using Engine;

namespace Tests;

/// <summary>Helpers that operate the developer tools.</summary>
static class DeveloperInput
{
	public static void Choose(this GameUnderTest game, string dropdown, string option)
	{
		var index = Array.IndexOf(game.Find(dropdown)!.Get<Dropdown>()!.Options, option);
		game.Tap(dropdown);
		game.Tap($"Option{index}");
	}

	/// <summary>Replaces the text of an input field.</summary>
	public static void Write(this GameUnderTest game, string field, string text)
	{
		game.Tap(field);
		game.Type(text);
		game.Press("Enter");
	}
}
