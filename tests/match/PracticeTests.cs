/*
 * Walks a player through the tutorial exercises by feeding result messages to the game and
 * checking which exercise follows. The local function FinishExercise sends one result, reads the
 * announcement while it is on screen, and returns the exercise number afterwards. The number lives
 * in ViewOperateGuidBase.Round, so each call continues where the previous one stopped and their
 * order matters.
 */
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class PracticeTests
{
	[Fact]
	public void A_tutorial_exercise_is_repeated_until_it_succeeds()
	{
		using var duel = new MatchUnderTest();
		Game.Instance.TutorialState = TutorialState.First;
		ViewOperateGuidBase.Round = 1;
		GuideSever.Instance.SetConfig();
		duel.Until(() => duel.Shows(ViewID.GameView7), "the first exercise");

		Assert.Equal(1, FinishExercise(new ShootingResultMsg { IsGoal = false }));
		Assert.Equal(3, FinishExercise(new ShootingResultMsg { IsGoal = true }));
		Assert.Equal(4, FinishExercise(new ShootingResultMsg { IsGoal = true }));
		Assert.Equal(4, FinishExercise(new ShootingResultMsg { IsGoal = true }));
		// A goal alone doesn't complete exercise 4, as the repeated 4 above shows. The ball also
		// needs a rotation speed.
		duel.Ball.SetShootingParams(new() { Speed = 1, Direction = { 1, 0, 0 }, RotSpeed = 1 });
		Assert.Equal((6, E_GAME_MODE.EGM_GOALKEEPING), (FinishExercise(new ShootingResultMsg { IsGoal = true }), Game.Instance.GameMode));
		// For a keeper, IsGoal means that the shooter scored, so exercise 6 is repeated.
		Assert.Equal(6, FinishExercise(new KeepingResultMsg { IsGoal = true }));
		Assert.Equal(7, FinishExercise(new KeepingResultMsg()));
		Assert.Equal(8, FinishExercise(new KeepingResultMsg()));

		duel.Until(() => duel.Shows(ViewID.MainView), "the hub");
		Assert.Equal(GAME_TYPE.GAME_QUICK_START, Game.Instance.GameType);
		Assert.InRange(Archive.GetGuidLevel(), GuidLevel.GotoBuyChest, GuidLevel.Over);

		int FinishExercise(IMessage result)
		{
			var before = ViewOperateGuidBase.Round;
			Game.Instance.SendExternalMsg(result);
			duel.Wait(0.5);
			var shownText = GoalResultText.GameResult_Text?.GetBelow<Engine.Text>()?.Value;
			var showsCross = Engine.World.Find("RedCross") is { ActiveInTree: true };
			// Round is read below to see whether the exercise was completed, so the game needs
			// time to advance it.
			duel.Wait(1.7);
			// The ball hasn't moved in this test, so every shot without a goal counts as a miss.
			var expectedText = result switch
			{
				ShootingResultMsg { IsGoal: true } => ViewOperateGuidBase.Round == before ? null : "TXT_Word_Goal",
				ShootingResultMsg => "TXT_Word_Wide",
				KeepingResultMsg { IsGoal: true } => "TXT_Word_OhNo",
				_ => "TXT_Word_Out",
			};
			// No expected text means that a goal wasn't accepted. Then the red cross must appear
			// instead of a text.
			Assert.Equal((expectedText == null, expectedText == null ? null : (string)TextManager.Instance[expectedText]),
				(showsCross, shownText));
			return ViewOperateGuidBase.Round;
		}
	}
}
