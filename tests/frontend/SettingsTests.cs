using Engine;
using ZT4.Client;

namespace Tests;

public class SettingsTests
{
	[Fact]
	public void A_language_a_flag_and_silence_last_longer_than_the_game()
	{
		using var game = new GameUnderTest("settings");
		game.Register("Ana");
		var flag = Me.Nation;
		game.Tap("SettingsButton");
		game.Tap("SoundEffectButton");
		game.Tap("LanuageButton");
		game.Picture("languages");
		Choose(game, 3);
		game.Tap("CloseNationButton");
		game.Tap("NationButton");
		game.Picture("flags");
		// The list opens at the own flag; the wheel brings its beginning.
		Assert.True(game.Find("Scroll")!.Get<ScrollRect>()!.NormalizedPosition.Y < 0.9f);
		Pointer.Push(new(Screen.Size / 2, false, 0));
		Pointer.PushWheel(30);
		game.Wait(0.5);
		Choose(game, 2);
		game.Tap("CloseNationButton");
		game.Picture("settings");
		Assert.NotEqual(flag, Me.Nation);
		Assert.Equal("AL", Me.Nation);
		game.Tap("CloseButton");
		game.Picture("hub");

		game.Restart();
		game.Tap("SettingsButton");
		game.Picture("again");
		Assert.Equal("AL", Me.Nation);
		Assert.False(Archive.GetOpenSoundEffect());
		Assert.Equal("Ajustes", game.Find("TitleText")!.Get<Text>()!.Shown);
		Assert.Empty(game.Errors);
	}

	static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	static void Choose(GameUnderTest game, int place) => game.Touch(GameUnderTest.Middle(game.Find("ChooseNationContent")!.Children[place]));
}
