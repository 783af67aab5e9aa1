using System.Numerics;
using ZT4.Client;

namespace Tests.Match;

/// <summary>
/// After a defeat, the game gives advice based on the keeper's mistakes. These tests check that the mistakes are recognised correctly.
/// </summary>
public class KeeperMistakeTests
{
	/// <param name="secondsLeft">How long before the ball's arrival the keeper dives, in seconds; null for no dive</param>
	/// <param name="sideError">The distance between the ball and the point that the player clicks, in centimetres</param>
	[Theory]
	[InlineData(250, 120, 0.6, 0, null)]
	[InlineData(250, 120, 0.25, 0, KeeperMistake.TooLate)]
	[InlineData(250, 120, 0.9, 0, KeeperMistake.TooEarly)]
	[InlineData(250, 120, 0.6, -450, KeeperMistake.WrongPlace)]
	[InlineData(250, 120, 0.25, -450, KeeperMistake.WrongPlace)]
	[InlineData(250, 120, null, 0, KeeperMistake.StoodStill)]
	[InlineData(-110, 120, 0.45, 0, null)]
	[InlineData(-110, 120, 0.2, 0, KeeperMistake.TooLate)]
	[InlineData(-110, 120, 0.75, 0, KeeperMistake.TooEarly)]
	[InlineData(-110, 120, 0.45, 90, KeeperMistake.WrongPlace)]
	[InlineData(-20, 190, 0.2, 0, KeeperMistake.TooLate)]
	[InlineData(-320, 180, 0.4, 0, KeeperMistake.TooLate)]
	[InlineData(-320, 180, -0.2, 0, KeeperMistake.TooLate)]
	public void After_a_goal_the_keepers_dive_is_rated_as_too_early_or_too_late_or_misplaced(
		float side, float height, double? secondsLeft, float sideError, KeeperMistake? mistake)
	{
		const float FlightTime = 1000;
		using var duel = new MatchUnderTest();
		Vector3 aim = new(3000, side, height);
		duel.FaceShot(aim, FlightTime);
		if (secondsLeft is { } seconds)
		{
			duel.Until(() => FrameManager.Instance.GetFrameTime() >= duel.Ball.LastShootTime + FlightTime - 1000 * seconds, "the moment to dive");
			duel.Tap(aim + new Vector3(0, sideError, 0));
		}
		duel.Until(() => duel.Ball.BallResult != BallResult.Unknow, "the result of the shot");
		duel.Wait(0.1);
		Assert.Equal(mistake is { } wrong ? [wrong] : [], Game.Instance.Session.KeeperMistakes);
	}
}
