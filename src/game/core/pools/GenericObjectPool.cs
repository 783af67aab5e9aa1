/*
 * Hands out the most recently released object first and creates a new one only when none is left.
 */
using Base;

namespace ZT4;

/// <summary>A pool of reusable objects that aren't nodes.</summary>
public sealed class GenericObjectPool<T>(Action<T>? onRelease = null) where T : class, new()
{
	readonly Stack<T> stack = [];

	public T Get() => stack.TryPop(out var element) ? element : new();

	public void Release(T element)
	{
		if (stack.TryPeek(out var top) && ReferenceEquals(top, element))
			Log.Error("Internal error. Trying to destroy object that is already released to pool.");
		// Clean up here, because Get hands out the element unchanged.
		onRelease?.Invoke(element);
		stack.Push(element);
	}
}
