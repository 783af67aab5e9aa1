/*
 * Reuses released objects and calls the creator only when none is left, with optional callbacks on
 * each Get and Release.
 */
using Base;

namespace ZT4;

/// <summary>Plain objects for use again and again.</summary>
public class GenericObjectPoolCustomCreator<T>(Func<T> creator, Action<T>? onGet = null, Action<T>? onRelease = null) where T : class
{
	readonly Stack<T> stack = [];

	/// <summary>How many it has ever made.</summary>
	public int countAll { get; private set; }

	public int countInactive => stack.Count;

	/// <summary>
	/// Derived from the other two: 3 made and 1 on the stack leave 2.
	/// </summary>
	public int countActive => countAll - countInactive;

	public T Get()
	{
		if (!stack.TryPop(out var element))
		{
			element = creator();
			countAll++;
		}
		// Runs for new and reused elements alike, before the caller receives them.
		onGet?.Invoke(element);
		return element;
	}

	public void Release(T element)
	{
		if (stack.TryPeek(out var top) && ReferenceEquals(top, element))
			Log.Error("Internal error. Trying to destroy object that is already released to pool.");
		onRelease?.Invoke(element);
		stack.Push(element);
	}
}
