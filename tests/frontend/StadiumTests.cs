/*
 * Unlocks stadium 3 on the server, then follows its announcement, the browsing of stadiums and the
 * selection of an older one. Constants.ArtSceneName tells which stadium is on display, while
 * StadiumManager holds the selected one; the two can differ during browsing and must agree again
 * in the hub.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class StadiumTests
{
	[Fact]
	public void Any_unlocked_stadium_can_be_selected()
	{
		using var game = new GameUnderTest("stadiums");
		game.Register("Ana");
		game.Tap("SelectStadiumButton");
		game.SaveScreenshot("first");
		var id = DataCenter.Instance.MyId;
		// Only the server's data changes here, so the test must wait until the client has heard of
		// the new stadium before restarting.
		Assert.True(game.Server.World.RunRequest("test",
			() => (game.Server.World.Players[id].Stadium, game.Server.World.Players[id].Fans) = (3, 2000)));
		game.Tap("BackButton");
		game.Until(() => DataCenter.Instance.HasNewStadium, "the message about the new stadium");
		// Quit the game before the new stadium is announced.
		game.Restart();
		// The hub must not show the new stadium before the announcement.
		game.ContinueUntil(static () => Constants.ArtSceneName != "Art01", "the announcement of the new stadium");
		Assert.True(ViewManager.Instance.IsWindowOpen(WindowID.Win_StadiumUpdate));
		game.SaveScreenshot("celebration");
		game.ToHub();
		game.Tap("SelectStadiumButton");
		game.SaveScreenshot("new");
		game.Until(() => Constants.ArtSceneName == "Art03", "the new stadium");
		game.Tap("RightButton");
		game.Until(() => Constants.ArtSceneName == "Art04", "a locked stadium");
		// Leaving while a locked stadium is on display must bring back Art03, not keep Art04.
		game.Press("Escape");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal("Art03", Constants.ArtSceneName);
		game.Tap("SelectStadiumButton");
		game.Tap("LeftButton");
		game.Until(() => Constants.ArtSceneName == "Art02", "the previous stadium");
		game.SaveScreenshot("second");
		// Searching below this window's node picks its own EnterButton.
		game.Touch(GameUnderTest.CenterOf(game.Find("VC_NormalMatch(Clone)")!.FindChildRecursive("EnterButton")!));
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal(2u, ZT4.StadiumManager.Instance.SelectedStadiumId);
		Assert.Equal("Art02", Constants.ArtSceneName);
		Assert.Equal("Harbour Park", game.Find("StadiumName")!.Get<Text>()!.DisplayedText);
		Nothing.In(game.Errors);
	}
}
