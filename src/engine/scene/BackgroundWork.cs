namespace Engine;

/// <summary>Work on other threads for whose result the game waits, frame by frame.</summary>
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

	/// <summary>Waits until all of it is done, well or not. Tests, whose clock is not the machine's, do it before each frame.</summary>
	public static void WaitForAll()
	{
		tasks.ForEach(static t => ((IAsyncResult)t).AsyncWaitHandle.WaitOne());
		tasks.Clear();
	}
}
