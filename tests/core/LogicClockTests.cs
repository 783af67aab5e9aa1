/*
 * Checks how rendered time turns into logic frames and how a computer's hardware is graded. The
 * clock tests start a game, note ZT4.Time.GetFrameTime, run frames and compare the difference,
 * which grows by 33 per logic frame.
 */
using Engine;
using ZT4;

namespace Tests;

public class LogicClockTests
{
	static CoreUnderTest StartGame()
	{
		var game = new CoreUnderTest();
		game.Until(() => Application.Instance.Initial);
		game.Frame(0);
		return game;
	}

	[Theory]
	[InlineData(1, 30, 30)]
	[InlineData(0.5f, 30, 15)]
	[InlineData(0, 30, 0)]
	public void Slow_motion_reduces_the_number_of_logic_frames_per_second(float scale, int renderedFrames, int logicFrames)
	{
		using var game = StartGame();
		Clock.Scale = scale;
		var before = ZT4.Time.GetFrameTime();
		// Each step is slightly longer than a logic frame (1/30 second), to compensate for rounding errors.
		game.RunFrames(renderedFrames, 1 / 30f + 0.00001f);
		// At scale 0.5, 30 steps of 1/30 second make half a second of game time, which is 15 logic
		// frames or 495.
		Assert.Equal((uint)logicFrames * 33, ZT4.Time.GetFrameTime() - before);
	}

	[Fact]
	public void Logic_frames_missed_during_a_pause_are_skipped()
	{
		using var game = StartGame();
		var before = ZT4.Time.GetFrameTime();
		Application.Instance.ApplicationState = ApplicationState.Pause;
		game.RunFrames(50, 0.1f);
		Application.Instance.ApplicationState = ApplicationState.Running;
		game.Frame(0.1f);
		// The pause lasts 50 * 0.1 = 5 seconds, or about 150 logic frames. Only the last step of
		// 0.1 seconds may count: 3 frames, with one more or less allowed for rounding.
		Assert.InRange(ZT4.Time.GetFrameTime() - before, 2 * 33u, 4 * 33u);
	}

	[Theory]
	[InlineData(2048, 2000, 8, HardwareQuality.Low)]
	[InlineData(3000, 2000, 8, HardwareQuality.Middle)]
	[InlineData(4000, 1800, 4, HardwareQuality.High)]
	[InlineData(8000, 2400, 2, HardwareQuality.Middle)]
	public void The_performance_level_of_a_computer_depends_on_its_memory_and_processors(
		int megabytes, int megahertz, int processors, HardwareQuality expected)
	{
		// These values are static, so they are kept here and put back at the end.
		var original = (Device.MemoryMegabytes, Device.ProcessorMegahertz, Device.Processors);
		(Device.MemoryMegabytes, Device.ProcessorMegahertz, Device.Processors) = (megabytes, megahertz, processors);
		Assert.Equal(expected, Application.HardwareQuality());
		(Device.MemoryMegabytes, Device.ProcessorMegahertz, Device.Processors) = original;
	}
}
