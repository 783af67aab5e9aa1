using System.Globalization;
using Engine;
using Tests;
using ZT4.Client;
using Zt4Proto;

namespace Bench;

/// <summary>What became of many tries at one career task with one player.</summary>
/// <param name="Seconds">of a try, up to its result</param>
/// <param name="WaitingSeconds">those of them in which one can only wait</param>
/// <param name="FastestWin">Seconds of the shortest try that won, infinite without one</param>
/// <param name="CommonFailure">what the player was told most often after a defeat</param>
readonly record struct TaskResult(int Won, int Count, double Seconds, double WaitingSeconds, double FastestWin, string CommonFailure)
{
	public float Chance => (float)Won / Count;

	public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Won};{Count};{Seconds:0.0};{WaitingSeconds:0.0};{FastestWin:0.0};{CommonFailure}");

	public static TaskResult Parse(string text) => text.Split(';') is [var won, var of, var seconds, var waited, var quickest, var reason]
		? new(int.Parse(won, CultureInfo.InvariantCulture), int.Parse(of, CultureInfo.InvariantCulture),
			double.Parse(seconds, CultureInfo.InvariantCulture), double.Parse(waited, CultureInfo.InvariantCulture),
			double.Parse(quickest, CultureInfo.InvariantCulture), reason)
		: throw new FormatException(text);
}

/// <summary>Career tasks in the real game, without a window.</summary>
sealed class CareerTaskRunner : IDisposable
{
	/// <summary>Talents of who plays a level: those of the first day, and a little more in each level.</summary>
	const float FirstLevelAttributes = 22, AttributesPerLevel = 0.8f;

	const double Timeout = 120;

	readonly GameUnderTest game = new("bench-career");

	public CareerTaskRunner()
	{
		game.Register("Ana");
		// Nothing here is paid for.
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
		game.Until(() => scene.Done, "the place");
		var (won, seconds, waited, quickest) = (0, 0.0, 0.0, double.PositiveInfinity);
		List<string> defeats = [];
		CareerPlayer player = new(game);
		for (var i = 0; i < count; i++)
		{
			// Whatever other rows do, this one has the same luck each time.
			var seed = (level * 10 + task) * 1000 + i;
			Chance.Seed(seed);
			player.StartTry(style, new(seed));
			Enter(level, task);
			if (style.Pattern == null && Career.NeedRobot())
				SimulateOtherShots();
			ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
			game.Until(static () => View == ViewID.GameView7, "the task");
			var from = game.Now;
			while (!Career.LevelFinished && game.Now < from + Timeout)
				player.Update();
			var complete = Career is { LevelFinished: true, CurrLevel.complete: true };
			player.ObserveResult(complete);
			if (complete)
				(won, quickest) = (won + 1, Math.Min(quickest, game.Now - from));
			else
				defeats.Add(Career.DefeatReason);
			seconds += game.Now - from;
			waited += player.WaitingSeconds;
			game.Until(static () => View == ViewID.PveLevelResultView, "the result");
		}
		return new(won, count, seconds / count, waited / count, quickest, defeats.CountBy(static reason => reason).DefaultIfEmpty().MaxBy(static reason => reason.Value).Key ?? "");
	}

	/// <summary>Between two tries at one task lie others, in which the keeper has seen other shots.</summary>
	static void SimulateOtherShots()
	{
		const int Shots = 5;
		Ball.GetBall()!.ResetBallState();
		for (var i = 0; i < Shots; i++)
			Career.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallShooted).Put("para",
				CareerPitch.ShotAt(new(3 - 6 * Chance.Game.NextSingle(), 2 * Chance.Game.NextSingle(), PlayerSteps.GoalLine / Constants.COORDINATE_SCALE))));
	}

	static void Enter(int level, int task)
	{
		if (!CareerPitch.Enter(level, task))
			throw new ArgumentException($"Career task {level}-{task} doesn't exist.");
		DataCenter.Instance.MyPlayerMsg!.BasicData.Attributes = Talent.All((int)MathF.Round(FirstLevelAttributes + AttributesPerLevel * (level - 1))).Attributes;
	}

	/// <summary>Reads "level task tries" from its input, line by line, and answers each with a line of figures.</summary>
	public static void Serve()
	{
		using var tasks = new CareerTaskRunner();
		while (Console.ReadLine()?.Split(' ') is [var level, var task, var count])
			Console.WriteLine(string.Join('|', PlayStyle.All.Select(style => tasks.Measure(Number(level), Number(task), style, Number(count)))));

		static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
	}

	public void Dispose() => game.Dispose();
}
