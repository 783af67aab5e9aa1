using ZT4.Client;

namespace Tests;

public class EventTests
{
	[Fact]
	public void Free_tickets_are_claimed_for_a_film_while_their_hours_last()
	{
		using var game = new GameUnderTest("events");
		game.Register("Gil");
		Win_ActivitiesGiftBag.Open(signIn: true);
		game.Picture("login", 1);
		Win_ActivitiesGiftBag.Open();
		game.Turn(1);
		game.Until(() => TimeHelper.LocalTime is { Hour: 12, Minute: > 0 }, "noon", 3600);
		game.Picture("open", 1);
		var (energy, diamonds) = (DataCenter.Instance.MyPlayerMsg!.BasicData.Energy, DataCenter.Instance.MyPlayerMsg.BasicData.Diamond);
		game.Tap("GetDoubleButton");
		game.TakeGifts();
		game.Picture("claimed", 1);
		Assert.False(game.CanTap("GetDoubleButton"));
		Assert.Equal((energy + 8, diamonds + 2), (DataCenter.Instance.MyPlayerMsg.BasicData.Energy, DataCenter.Instance.MyPlayerMsg.BasicData.Diamond));
		game.Tap("BackButton");
		game.ToHub();
		Nothing.In(game.Errors);
	}
}
