/*
 * Checks that a singleton is initialised once even if several threads ask for it, and that delayed
 * callbacks come after the right number of frames.
 */
using ZT4.Client;

namespace Tests;

public class SingletonTests
{
	sealed class SlowSingleton : Singleton<SlowSingleton>
	{
		public static int InitCount;

		public bool IsReady { get; private set; }

		public override void Init()
		{
			// Init may use Instance itself and must get this object without starting a second
			// initialisation. The sleep gives other threads time to catch an unfinished instance.
			Interlocked.Increment(ref InitCount);
			Assert.Same(this, Instance);
			Thread.Sleep(30);
			IsReady = true;
		}
	}

	[Fact]
	public void Threads_wait_until_a_shared_singleton_is_initialised()
	{
		var isReady = new bool[8];
		Parallel.For(0, isReady.Length, i => isReady[i] = SlowSingleton.Instance.IsReady);
		Assert.All(isReady, Assert.True);
		Assert.Equal(1, SlowSingleton.InitCount);
	}

	[Theory]
	[InlineData(0, 0)]
	[InlineData(1, 1)]
	[InlineData(3, 3)]
	public void Delayed_callbacks_wait_for_the_given_number_of_frames(int delay, int expectedFrames)
	{
		using var game = new CoreUnderTest();
		var called = false;
		var frameCount = 0;
		// With a delay of 0 the callback runs inside WaitFrame, so no frame is counted.
		for (MonoHelper.WaitFrame(delay, () => called = true); !called; frameCount++)
			game.Frame();
		Assert.Equal(expectedFrames, frameCount);
	}
}
