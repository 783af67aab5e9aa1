using System.Globalization;
using Engine;
using Tests;
using ZT4.Client;
using Zt4Proto;

namespace Bench;

/// <summary>What became of many tries at one career task with one hand.</summary>
/// <param name="Seconds">of a try, up to its result</param>
/// <param name="Waited">those of them in which one can only wait</param>
/// <param name="Quickest">Seconds of the shortest try that won, infinite without one</param>
/// <param name="Why">what the player was told most often after a defeat</param>
readonly record struct Tries(int Won, int Of, double Seconds, double Waited, double Quickest, string Why)
{
	public float Chance => (float)Won / Of;

	public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Won};{Of};{Seconds:0.0};{Waited:0.0};{Quickest:0.0};{Why}");

	public static Tries Parse(string text) => text.Split(';') is [var won, var of, var seconds, var waited, var quickest, var why]
		? new(int.Parse(won, CultureInfo.InvariantCulture), int.Parse(of, CultureInfo.InvariantCulture),
			double.Parse(seconds, CultureInfo.InvariantCulture), double.Parse(waited, CultureInfo.InvariantCulture),
			double.Parse(quickest, CultureInfo.InvariantCulture), why)
		: throw new FormatException(text);
}

/// <summary>Career tasks in the real game, without a window.</summary>
sealed class CareerTasks : IDisposable
{
	/// <summary>Talents of who plays a level: those of the first day, and a little more in each level.</summary>
	const float FirstTalent = 22, TalentALevel = 0.8f;

	const double Longest = 120;

	readonly GameUnderTest game = new("bench-career");

	public CareerTasks()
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

	public Tries Try(int level, int task, Skill skill, int count)
	{
		Enter(level, task);
		var scene = MonoHelper.StartRoutine(GameSceneManager.Instance.SwitchArtScene(Career.GetSceneByCurrLevel())!);
		game.Until(() => scene.Done, "the place");
		var (won, seconds, waited, quickest) = (0, 0.0, 0.0, double.PositiveInfinity);
		List<string> defeats = [];
		CareerHand hand = new(game);
		for (var i = 0; i < count; i++)
		{
			// Whatever other rows do, this one has the same luck each time.
			var seed = (level * 10 + task) * 1000 + i;
			Chance.Seed(seed);
			hand.Begin(skill, new(seed));
			Enter(level, task);
			if (skill.Corner == null && Career.NeedRobot())
				ShootElsewhere();
			ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
			game.Until(static () => View == ViewID.GameView7, "the task");
			var from = game.Now;
			while (!Career.LevelFinished && game.Now < from + Longest)
				hand.Act();
			var complete = Career is { LevelFinished: true, CurrLevel.complete: true };
			hand.See(complete);
			if (complete)
				(won, quickest) = (won + 1, Math.Min(quickest, game.Now - from));
			else
				defeats.Add(Career.DefeatReason);
			seconds += game.Now - from;
			waited += hand.Waited;
			game.Until(static () => View == ViewID.PveLevelResultView, "the result");
		}
		return new(won, count, seconds / count, waited / count, quickest, defeats.CountBy(static why => why).DefaultIfEmpty().MaxBy(static why => why.Value).Key ?? "");
	}

	/// <summary>Between two tries at one task lie others, in which the keeper has seen other shots.</summary>
	static void ShootElsewhere()
	{
		const int Others = 5;
		Ball.GetBall()!.ResetBallState();
		for (var i = 0; i < Others; i++)
			Career.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallShooted).Put("para",
				CareerPitch.ShotAt(new(3 - 6 * Chance.Game.NextSingle(), 2 * Chance.Game.NextSingle(), PlayerSteps.GoalLine / Constants.COORDINATE_SCALE))));
	}

	static void Enter(int level, int task)
	{
		if (!CareerPitch.Enter(level, task))
			throw new ArgumentException($"Career task {level}-{task} doesn't exist.");
		DataCenter.Instance.MyPlayerMsg!.BasicData.Attributes = Talent.All((int)MathF.Round(FirstTalent + TalentALevel * (level - 1))).Attributes;
	}

	/// <summary>Reads "level task tries" from its input, line by line, and answers each with a line of figures.</summary>
	public static void Serve()
	{
		using var tasks = new CareerTasks();
		while (Console.ReadLine()?.Split(' ') is [var level, var task, var count])
			Console.WriteLine(string.Join('|', Skill.All.Select(skill => tasks.Try(Number(level), Number(task), skill, Number(count)))));

		static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
	}

	public void Dispose() => game.Dispose();
}
