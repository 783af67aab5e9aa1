using System.Diagnostics;
using Engine;

namespace Desktop;

/// <summary>
/// Plays the engine's sounds on a separate thread, so that slow frames don't interrupt the music. Does nothing if there is no sound device.
/// </summary>
sealed class Speaker : IDisposable
{
	/// <summary>The time between two updates of the sounds, in milliseconds.</summary>
	const int UpdateInterval = 5;

	readonly Mixer? mixer = Mixer.Open();
	readonly Thread thread;
	volatile bool isStopped;

	public Speaker()
	{
		thread = new(Run) { IsBackground = true, Name = "sound" };
		if (mixer == null)
			return;
		Audio.Started += mixer.Add;
		thread.Start();
	}

	void Run()
	{
		for (var last = Stopwatch.GetTimestamp(); !isStopped; Thread.Sleep(UpdateInterval))
		{
			var now = Stopwatch.GetTimestamp();
			mixer!.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
			last = now;
		}
	}

	public void Dispose()
	{
		if (mixer == null)
			return;
		Audio.Started -= mixer.Add;
		isStopped = true;
		thread.Join();
		mixer.Dispose();
	}
}
