/*
 * Selects tasks from the level table, has other processes play them and prints the chances for
 * each play style. Run reads the arguments and turns the outcome into an exit code. Measure starts
 * threads that each own one child process, which is this same program started with WorkerOption
 * and answers every request line with one result line. The threads share the counter next, which
 * hands out rows, and the results array, which is also the lock for printing.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Base;
using Tests;

namespace Bench;

/// <summary>
/// Measures how difficult career levels are: how often simulated players with different play styles win them, and how long it takes. A
/// failed task ends the level, so the chance to win a level is the product of the chances for its tasks.
/// </summary>
static partial class CareerDifficulty
{
	public const string WorkerOption = "--career-tasks";

	const int DefaultTries = 40;

	public const string Usage = """
		./bench career                 all levels
		./bench career 12 37-42        these levels
		./bench career 12.3            one task
		./bench career 12 tries=10     fewer tries, which is faster but less accurate
		""";

	sealed record TableRow(int Level, int Task, string Name, string Kind);

	/// <summary>
	/// Group 2 is the end of a range as in 37-42, group 3 the task as in 12.3. An argument can't
	/// have both.
	/// </summary>
	[GeneratedRegex(@"^(\d+)(?:-(\d+)|\.(\d+))?$")]
	private static partial Regex LevelPattern();

	/// <returns>The exit code of the program</returns>
	public static int Run(string[] arguments)
	{
		var tries = DefaultTries;
		List<TableRow> table = [.. Csv.Read(Path.Combine(ServerUnderTest.ContentFolder, "DataDesign", "PVE.csv")).Rows.Select(static r =>
			new TableRow(int.Parse(r["Base_Num"]), int.Parse(r["Sub_Num"]), r["Desc"], $"{r["Mode"]} {r["Type"]}"))];
		List<TableRow> rows = [];
		// A count that isn't a positive number, such as tries=0, fails the level pattern too and
		// ends with the usage text and code 2.
		foreach (var argument in arguments)
			if (argument.StartsWith("tries=", StringComparison.Ordinal)
				&& int.TryParse(argument["tries=".Length..], CultureInfo.InvariantCulture, out var count) && count > 0)
				tries = count;
			else if (LevelPattern().Match(argument) is { Success: true } match)
			{
				var from = int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture);
				var to = match.Groups[2].Success ? int.Parse(match.Groups[2].Value, CultureInfo.InvariantCulture) : from;
				// The task is compared as text, so 12.03 doesn't select task 3.
				rows.AddRange(table.Where(r => r.Level >= from && r.Level <= to
					&& (!match.Groups[3].Success || match.Groups[3].Value == $"{r.Task}")));
			}
			else
			{
				Console.Error.WriteLine(Usage);
				return 2;
			}
		// Only the absence of any level argument selects the whole table. An unknown level leaves
		// the list empty instead.
		if (!arguments.Any(static argument => !argument.StartsWith("tries=", StringComparison.Ordinal)))
			rows = table;

		Console.WriteLine($"{"",-38}{string.Concat(PlayStyle.All.Select(static s => $"{s.Name,11}"))}"
			+ $"{"seconds",10}{"waiting",9}{"fastest",10}  most common problem");
		return Measure(rows, tries) ? 0 : 1;
	}

	/// <summary>Measures the tasks on all processor cores and prints the results in the order of the table.</summary>
	static bool Measure(List<TableRow> rows, int tries)
	{
		var results = new TaskResult[rows.Count][];
		// next starts at -1 because Interlocked.Increment returns the new value, so the first
		// thread gets row 0.
		var (next, printed, failed, averageStyleIndex) = (-1, 0, false, Array.IndexOf(PlayStyle.All, PlayStyle.Average));
		var workers = Enumerable.Range(0, Math.Min(Environment.ProcessorCount, rows.Count)).Select(_ => new Thread(RunWorker)).ToList();
		workers.ForEach(static w => w.Start());
		workers.ForEach(static w => w.Join());
		return !failed;

		void RunWorker()
		{
			using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [WorkerOption])
			{
				RedirectStandardInput = true,
				RedirectStandardOutput = true
			})!;
			while (Interlocked.Increment(ref next) is var i && i < rows.Count)
			{
				game.StandardInput.WriteLine($"{rows[i].Level} {rows[i].Task} {tries}");
				// No answer means that the child has closed its output. This thread stops and the
				// others go on, but printing can't get past the missing row.
				if (game.StandardOutput.ReadLine() is not { } answer)
				{
					failed = true;
					break;
				}
				lock (results)
				{
					results[i] = [.. answer.Split('|').Select(TaskResult.Parse)];
					// Answers arrive in any order. If row 1 is done before row 0, nothing is
					// printed until row 0 arrives, and then both are.
					for (; printed < rows.Count && results[printed] != null; printed++)
						Print(printed);
				}
			}
			// The child has to see the end of its input before the wait, or both sides could wait
			// for each other.
			game.StandardInput.Close();
			game.WaitForExit();
		}

		void Print(int i)
		{
			var row = rows[i];
			var average = results[i][averageStyleIndex];
			var chances = string.Concat(results[i].Select(static t => $"{100 * t.Chance,11:0}"));
			// The times are those of the average style, but the fastest win is the minimum over
			// all styles.
			var times = $"{average.Seconds,10:0.0}{average.WaitingSeconds,9:0.0}{results[i].Min(static t => t.FastestWin),10:0.0}";
			Console.WriteLine($"{$"{row.Level}-{row.Task}",7}  {row.Kind,-29}{chances}{times}  {average.CommonFailure}".TrimEnd());
			var first = rows.FindIndex(r => r.Level == row.Level);
			// The summary follows the last selected task of a level, and is left out when that is
			// the only one.
			if (i == first || i + 1 < rows.Count && rows[i + 1].Level == row.Level)
				return;
			var level = results[first..(i + 1)];
			// Two tasks with chances of 0.9 and 0.8 give 72 for the level.
			var levelChances = string.Concat(PlayStyle.All.Select((_, style) =>
				$"{100 * level.Aggregate(1f, (chance, task) => chance * task[style].Chance),11:0}"));
			Console.WriteLine($"{row.Level,4}     {row.Name,-29}{levelChances}"
				+ $"{level.Sum(t => t[averageStyleIndex].Seconds),10:0}{level.Sum(t => t[averageStyleIndex].WaitingSeconds),9:0}\n");
		}
	}
}
