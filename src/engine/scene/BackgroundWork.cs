namespace Engine;

/// <summary>Runs tasks on background threads while the game continues.</summary>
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
	/// Waits until all background tasks have finished or failed. Tests call this before each frame to make the results reproducible.
	/// </summary>
	public static void WaitForAll()
	{
		tasks.ForEach(static t => ((IAsyncResult)t).AsyncWaitHandle.WaitOne());
		tasks.Clear();
	}
}
