namespace Engine;

/// <summary>Runs work on other threads while the game continues. The caller checks the returned task in later frames.</summary>
public static class BackgroundWork
{
	static readonly List<Task> tasks = [];

	public static Task<T> Run<T>(Func<T> work)
	{
		var task = Task.Run(work);
		tasks.RemoveAll(static t => t.IsCompleted);
		tasks.Add(task);
		return task;
	}

	/// <summary>
	/// Waits until all background work has finished or failed. Tests call this before each frame, because their clock is independent of
	/// real time.
	/// </summary>
	public static void WaitForAll()
	{
		tasks.ForEach(static t => ((IAsyncResult)t).AsyncWaitHandle.WaitOne());
		tasks.Clear();
	}
}
