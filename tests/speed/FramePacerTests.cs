using Desktop;

namespace Tests;

public class FramePacerTests
{
	[Fact]
	public void A_late_frame_does_not_delay_the_following_frames()
	{
		const int FrameCount = 600;
		const double FrameDelay = 0.001, LongPause = 10;
		FramePacer pacer = new();
		var now = 0.0;
		void ShowFrames(int count)
		{
			for (; count > 0; count--)
				pacer.FrameShown(now = Math.Max(now, pacer.NextFrame) + FrameDelay, refreshInterval: null);
		}

		ShowFrames(FrameCount);
		Assert.Equal(FrameCount / 60.0, now, 0.02);

		// After a long pause, the missed frames must not be shown in quick succession.
		now += LongPause;
		ShowFrames(FrameCount);
		Assert.Equal(2 * FrameCount / 60.0 + LongPause, now, 0.06);
	}
}
