using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class PauseTests : IDisposable
{
	readonly GameUnderTest game = new("career-pause");

	public void Dispose() => game.Dispose();

	/// <summary>
	/// Compares each logic frame with the same task without a pause. Targets once moved behind the menu, so that players could wait for an easy
	/// shot. Tasks in which a robot keeper learns from earlier attempts are left out.
	/// </summary>
	[Fact]
	public void The_pause_menu_does_not_change_what_happens_in_any_kind_of_career_task()
	{
		game.Register("Ana");
		game.SetProgress(fans: 2000, levelsWon: 0, energy: 50);
		game.StartCareer();
		List<string> faults = [];
		foreach (var task in CareerSteps.OneTaskOfEachKind().Where(static task => task.baseNum <= 2 || task.mode != PveMode.Shooting))
		{
			var expected = PlayAndRecord(task, pauseAt: uint.MaxValue);
			foreach (var frame in (ReadOnlySpan<uint>)[30, 60, 80, 95])
			{
				var steps = PlayAndRecord(task, frame);
				var equalSteps = expected.Zip(steps).TakeWhile(static pair => pair.First == pair.Second).Count();
				if (equalSteps == Math.Max(expected.Count, steps.Count))
					continue;
				var (step, wanted) = (steps.ElementAtOrDefault(equalSteps), expected.ElementAtOrDefault(equalSteps));
				faults.Add($"{task.baseNum}-{task.subNum}, paused in frame {frame}: {step} instead of {wanted}");
			}
		}
		Nothing.In(faults.Concat(game.Errors));
	}

	/// <summary>Plays a career task and opens the pause menu in the given logic frame.</summary>
	/// <returns>The positions of everything that can move, for each logic frame until the result is shown or the first ball is over</returns>
	List<string> PlayAndRecord(PveLevelSetting task, uint pauseAt)
	{
		const int ShotFrame = 40, LastFrame = 150;
		Chance.Seed(1);
		game.StartTask(task);
		var (clock, recordedFrame, hasShot) = (FrameManager.Instance, 0u, false);
		List<string> steps = [];
		game.Drawing += Record;
		while (IsRunning())
		{
			if (clock.FrameId >= ShotFrame && !hasShot && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
			{
				Pitch.Command(new SyncShootingCmdMsg { BallParams = CareerPitch.ShotAt(new(0.4f, 1.2f, 30)) });
				hasShot = true;
			}
			if (clock.FrameId >= pauseAt)
			{
				pauseAt = uint.MaxValue;
				game.Press("Escape");
				game.Wait(1.5);
				game.Tap("GoOnButton");
			}
			game.Frame();
		}
		game.Drawing -= Record;
		return steps;

		bool IsRunning() => ViewManager.Instance.CurrentViewID == ViewID.GameView7 && clock.FrameId < LastFrame;

		void Record()
		{
			if (clock.FrameId != recordedFrame && IsRunning())
				steps.Add($"frame {recordedFrame = clock.FrameId}: {Describe()}");
		}
	}

	static string Describe()
	{
		var entities = Enum.GetValues<Etype>().Select(EntityManager.Instance.GetEntity)
			.Where(static entity => entity.Live() is not (null or PlayerColliderHelper))
			.Select(static entity => $"{entity!.Node.Name} {entity.GetPosition():0.0}");
		var targets = World.All<PveBazi>().Select(static target => $"target {target.Node.Position:0.00}");
		return string.Join(", ", entities.Concat(targets).Order().Append($"{PVEServer.Instance.RemainTime} s left"));
	}
}
