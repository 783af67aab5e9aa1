namespace Engine;

/// <summary>
/// Logic moves things in steps, and more frames are drawn than steps are made. So what the last step moved is shown on its
/// way from where it stood before: see <see cref="Node.InterpolatedMatrix"/>. The true poses are never touched.
/// </summary>
public static class LogicSteps
{
	/// <summary>Counts the steps, from 1.</summary>
	internal static long Number { get; private set; }

	internal static bool Running { get; private set; }

	static bool cut;

	/// <summary>How much of the last step is shown, 0 to 1: the time since then, as a share of a step.</summary>
	public static float Blend { get; set; } = 1;

	/// <summary>Whatever moves until the result is disposed of belongs to one step.</summary>
	public static Step Next()
	{
		Number++;
		Running = true;
		return default;
	}

	/// <summary>The eye jumps elsewhere: nothing that this step has moved is shown on its way there.</summary>
	public static void Cut()
	{
		if (Running)
			cut = true;
		else
			Number++;
	}

	public readonly struct Step : IDisposable
	{
		public void Dispose()
		{
			if (cut)
				Number++;
			Running = cut = false;
		}
	}
}
