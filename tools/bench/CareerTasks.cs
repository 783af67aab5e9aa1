using System.Globalization;
using Engine;
using Tests;
using ZT4;
using ZT4.Client;

namespace Bench;

/// <summary>What became of many tries at one career task with one hand.</summary>
/// <param name="Seconds">of a try, up to its result</param>
/// <param name="Waited">those of them in which one can only wait</param>
readonly record struct Tries(int Won, int Of, double Seconds, double Waited)
{
	public float Chance => (float)Won / Of;
}

/// <summary>Career tasks in the real game, without a window.</summary>
sealed class CareerTasks : IDisposable
{
	/// <summary>Talents of who plays a level: those of the first day, and a little more in each level.</summary>
	const float FirstTalent = 22, TalentALevel = 0.8f;

	const double Longest = 120;

	readonly GameUnderTest game = new("bench-career");
	readonly CareerHand hand;

	public CareerTasks()
	{
		hand = new(game);
		game.Register("Ana");
		// Nothing here is paid for.
		game.ComeFar(fans: 5000, levelsWon: Career.MaxBaseNum(), energy: 5);
		game.LeaveLessons();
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
		var (won, seconds, waited) = (0, 0.0, 0.0);
		for (var i = 0; i < count; i++)
		{
			// Whatever other rows do, this one has the same luck each time.
			var seed = (level * 10 + task) * 1000 + i;
			Chance.Seed(seed);
			hand.Begin(skill, new(seed));
			Enter(level, task);
			ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
			game.Until(static () => View == ViewID.GameView7, "the task");
			var from = game.Now;
			while (!Career.LevelFinished && game.Now < from + Longest)
				hand.Act();
			won += Career is { LevelFinished: true, CurrLevel.complete: true } ? 1 : 0;
			seconds += game.Now - from;
			waited += hand.Waited;
			game.Until(static () => View == ViewID.PveLevelResultView, "the result");
		}
		return new(won, count, seconds / count, waited / count);
	}

	static void Enter(int level, int task)
	{
		if (!CareerPitch.Enter(level, task))
			throw new ArgumentException($"There is no task {level}-{task}.");
		DataCenter.Instance.MyPlayerMsg!.BasicData.Attributes = Talent.All((int)MathF.Round(FirstTalent + TalentALevel * (level - 1))).Attributes;
	}

	/// <summary>Reads "level task tries" from its input, line by line, and answers each with a line of figures.</summary>
	public static void Serve()
	{
		using var tasks = new CareerTasks();
		while (Console.ReadLine()?.Split(' ') is [var level, var task, var count])
			Console.WriteLine(string.Join(' ', Skill.All.Select(skill =>
			{
				var tries = tasks.Try(Number(level), Number(task), skill, Number(count));
				return string.Create(CultureInfo.InvariantCulture, $"{tries.Won} {tries.Of} {tries.Seconds:0.0} {tries.Waited:0.0}");
			})));

		static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
	}

	public void Dispose() => game.Dispose();
}
