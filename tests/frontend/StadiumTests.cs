using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class StadiumTests
{
	[Fact]
	public void A_new_stadium_is_celebrated_unveiled_and_any_open_one_chosen()
	{
		using var game = new GameUnderTest("stadiums");
		game.Register("Ana");
		game.Tap("SelectStadiumButton");
		game.Picture("first");
		var id = DataCenter.Instance.MyId;
		Assert.True(game.Server.World.Do("test", () => (game.Server.World.Players[id].Stadium, game.Server.World.Players[id].Fans) = (3, 2000)));
		game.Tap("BackButton");
		game.GoOn(() => game.Shows("Win_StadiumUpdate(Clone)"), "the celebration");
		game.Picture("celebration");
		game.ToHub();
		game.Tap("SelectStadiumButton");
		game.Picture("new");
		game.Until(() => Middle() is { Id: 3, EnterButton.Node.Active: true }, "the new stadium");
		game.Picture("unveiled");
		game.Swipe(0.3, new(500, 360), new(750, 360));
		game.Until(() => Middle()?.Id == 2 && Constants.ArtSceneName == "Art02", "the one before it");
		game.Picture("second");
		game.Touch(GameUnderTest.Middle(Middle()!.EnterButton.Node));
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal(2u, ZT4.StadiumManager.Instance.SelectedStadiumId);
		Assert.Equal("Art02", Constants.ArtSceneName);
		Assert.Equal("Harbour Park", game.Find("StadiumName")!.Get<Text>()!.Shown);
		Assert.Empty(game.Errors);
	}

	/// <summary>The stadium whose card is as large as it gets.</summary>
	static VC_Stadium? Middle() => World.All<VC_Stadium>().FirstOrDefault(c => c.Node.Find("Card")!.LocalScale.X > 0.99f);
}
