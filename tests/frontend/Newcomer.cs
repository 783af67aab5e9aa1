using Engine;

namespace Tests;

static class Newcomer
{
	/// <summary>From the first question to the hub, as a guest of this name.</summary>
	public static void Enter(GameUnderTest game, string name) => game.Until(() =>
	{
		foreach (var key in (ReadOnlySpan<string>)["AcceptButton", "GuestLoginButton", "GuideButton"])
			if (game.CanTap(key))
				game.Tap(key);
		if (game.CanTap("EnsureButton"))
		{
			game.Find("NameFiled")!.Get<InputField>()!.Value = name;
			game.Tap("EnsureButton");
		}
		return game.CanTap("MatchButton");
	}, "the hub");
}
