using ZT4.Client;

namespace Tests;

public class SingletonTests
{
	sealed class Slow : Singleton<Slow>
	{
		public static int Made;

		public bool Ready { get; private set; }

		public override void Init()
		{
			Interlocked.Increment(ref Made);
			Assert.Same(this, Instance);
			Thread.Sleep(30);
			Ready = true;
		}
	}

	[Fact]
	public void Threads_wait_until_a_shared_singleton_is_initialised()
	{
		var ready = new bool[8];
		Parallel.For(0, ready.Length, i => ready[i] = Slow.Instance.Ready);
		Assert.All(ready, Assert.True);
		Assert.Equal(1, Slow.Made);
	}

	[Theory]
	[InlineData(0, 0)]
	[InlineData(1, 1)]
	[InlineData(3, 3)]
	public void Delayed_callbacks_wait_for_the_given_number_of_frames(int wanted, int frames)
	{
		using var game = new CoreUnderTest();
		var called = false;
		var passed = 0;
		for (MonoHelper.WaitFrame(wanted, () => called = true); !called; passed++)
			game.Frame();
		Assert.Equal(frames, passed);
	}
}
