using Desktop;

namespace Tests;

public class FramePacerTests
{
	[Fact]
	public void A_late_frame_does_not_delay_the_following_frames()
	{
		const int Count = 600;
		const double Late = 0.001, Pause = 10;
		FramePacer pace = new();
		var now = 0.0;
		void Show(int count)
		{
			for (; count > 0; count--)
				pace.FrameShown(now = Math.Max(now, pace.NextFrame) + Late, refreshInterval: null);
		}

		Show(Count);
		Assert.Equal(Count / 60.0, now, 0.02);

		// After a long pause, the missed frames must not be shown in quick succession.
		now += Pause;
		Show(Count);
		Assert.Equal(2 * Count / 60.0 + Pause, now, 0.06);
	}
}
