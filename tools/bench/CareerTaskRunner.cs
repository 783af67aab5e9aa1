using System.Globalization;
using Engine;
using Tests;
using ZT4.Client;
using Zt4Proto;

namespace Bench;

/// <summary>The results of a simulated player who has tried a career task several times.</summary>
/// <param name="Seconds">The average duration of a try, in seconds</param>
/// <param name="WaitingSeconds">How much of this time the player could only wait, in seconds</param>
/// <param name="FastestWin">The duration of the fastest successful try, in seconds; infinite if all have failed</param>
/// <param name="CommonFailure">The game's most frequent explanation for a failed try</param>
readonly record struct TaskResult(int Won, int Count, double Seconds, double WaitingSeconds, double FastestWin, string CommonFailure)
{
	public float Chance => (float)Won / Count;

	public override string ToString() =>
		string.Create(CultureInfo.InvariantCulture, $"{Won};{Count};{Seconds:0.0};{WaitingSeconds:0.0};{FastestWin:0.0};{CommonFailure}");

	public static TaskResult Parse(string text) =>
		text.Split(';') is [var won, var count, var seconds, var waitedSeconds, var quickest, var reason]
			? new(int.Parse(won, CultureInfo.InvariantCulture), int.Parse(count, CultureInfo.InvariantCulture),
				double.Parse(seconds, CultureInfo.InvariantCulture), double.Parse(waitedSeconds, CultureInfo.InvariantCulture),
				double.Parse(quickest, CultureInfo.InvariantCulture), reason)
			: throw new FormatException(text);
}

/// <summary>Runs career tasks in the real game, without a window.</summary>
sealed class CareerTaskRunner : IDisposable
{
	/// <summary>The player's attributes in the first level, and how much they increase with each further level.</summary>
	const float FirstLevelAttributes = 22, AttributesPerLevel = 0.8f;

	const double Timeout = 120;

	readonly GameUnderTest game = new("bench-career");

	public CareerTaskRunner()
	{
		game.Register("Ana");
		// Tasks cost no energy here, so a few points are enough.
		game.SetProgress(fans: 5000, levelsWon: Career.MaxBaseNum(), energy: 5);
		game.SkipTutorial();
		PVEManager.Instance.Play();
		game.Until(static () => View == ViewID.GameView7, "the career");
	}

	static PVEServer Career => PVEServer.Instance;

	static string View => ViewManager.Instance.CurrentViewID;

	public TaskResult Measure(int level, int task, PlayStyle style, int count)
	{
		Enter(level, task);
		var scene = MonoHelper.StartRoutine(GameSceneManager.Instance.SwitchArtScene(Career.GetSceneByCurrLevel())!);
		game.Until(() => scene.Done, "the stadium");
		var (won, seconds, waitedSeconds, quickest) = (0, 0.0, 0.0, double.PositiveInfinity);
		List<string> defeats = [];
		CareerPlayer player = new(game);
		for (var i = 0; i < count; i++)
		{
			// Use a fixed seed for each try, so that the results don't depend on which other tasks are measured.
			var seed = (level * 10 + task) * 1000 + i;
			Chance.Seed(seed);
			player.StartTry(style, new(seed));
			Enter(level, task);
			if (style.FixedPattern == null && Career.NeedRobot())
				SimulateEarlierShots();
			ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
			game.Until(static () => View == ViewID.GameView7, "the task");
			var start = game.Now;
			while (!Career.LevelFinished && game.Now < start + Timeout)
				player.Update();
			var complete = Career is { LevelFinished: true, CurrLevel.complete: true };
			player.ObserveResult(complete);
			if (complete)
				(won, quickest) = (won + 1, Math.Min(quickest, game.Now - start));
			else
				defeats.Add(Career.DefeatReason);
			seconds += game.Now - start;
			waitedSeconds += player.WaitingSeconds;
			game.Until(static () => View == ViewID.PveLevelResultView, "the result");
		}
		return new(won, count, seconds / count, waitedSeconds / count, quickest,
			defeats.CountBy(static reason => reason).DefaultIfEmpty().MaxBy(static reason => reason.Value).Key ?? "");
	}

	/// <summary>
	/// Simulates a few random shots. In the real game, the keeper has seen shots in other tasks between two tries at the same task.
	/// </summary>
	static void SimulateEarlierShots()
	{
		const int Shots = 5;
		Ball.GetBall()!.ResetBallState();
		for (var i = 0; i < Shots; i++)
		{
			var shot = CareerPitch.ShotAt(
				new(3 - 6 * Chance.Game.NextSingle(), 2 * Chance.Game.NextSingle(), PlayerSteps.GoalLine / Constants.COORDINATE_SCALE));
			Career.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallShooted).Put("para", shot));
		}
	}

	static void Enter(int level, int task)
	{
		if (!CareerPitch.Enter(level, task))
			throw new ArgumentException($"Career task {level}-{task} doesn't exist.");
		var attributes = (int)MathF.Round(FirstLevelAttributes + AttributesPerLevel * (level - 1));
		DataCenter.Instance.MyPlayerMsg!.BasicData.Attributes = PlayerAttributes.All(attributes).Attributes;
	}

	/// <summary>
	/// Reads lines with a level, a task and a number of tries from the standard input, and prints a line of results for each.
	/// </summary>
	public static void Serve()
	{
		using var runner = new CareerTaskRunner();
		while (Console.ReadLine()?.Split(' ') is [var level, var task, var count])
			Console.WriteLine(string.Join('|',
				PlayStyle.All.Select(style => runner.Measure(Number(level), Number(task), style, Number(count)))));

		static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
	}

	public void Dispose() => game.Dispose();
}
