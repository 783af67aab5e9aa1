using Engine;
using ZT4.Client;

namespace Tests;

public class HubTests
{
	[Fact]
	public void Every_key_leads_somewhere_for_a_player_who_has_come_far()
	{
		using var game = new GameUnderTest("hub");
		game.RegisterWith(player => (player.Stadium, player.StadiumShown, player.Fans) = (8, 8, 500_000));
		game.Picture("far-on");
		// The last two only turn the line of the chat.
		var keys = game.Touchables().Select(key => key.Name).Except(["MatchButton", "WorldButton", "ChatClubButton"]).ToList();
		Assert.Contains("EquipButton", keys);

		foreach (var key in keys)
		{
			game.Tap(key);
			game.Wait(1);
			Assert.False(Canvas.Main!.Node.AllBelow<Text>().Any(t => t.Active && t.Shown == TextManager.Instance["TXT_Gambling_ComingSoon"]), $"{key} only makes an excuse");
			Assert.True(!game.CanTap("MatchButton") || game.Shows("CartasTip") || ViewManager.Instance.windowsCount > 0, $"{key} does nothing");
			game.Restart();
			game.ToHub();
		}
	}
}
