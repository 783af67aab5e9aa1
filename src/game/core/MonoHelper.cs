using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Runs coroutines for classes that aren't components.</summary>
public sealed class MonoHelper : MonoSingleton<MonoHelper>
{
	/// <summary>Starts a coroutine that keeps running when the current view or window closes.</summary>
	public static Routine StartRoutine(IEnumerator steps) => Routine.Start(steps, Instance);

	public static void StopRoutine(Routine? routine) => routine?.Stop();

	/// <summary>Calls a function after a number of rendered frames, or immediately if the number is 0.</summary>
	public static void WaitFrame(int frameCount, Action? callback)
	{
		StartRoutine(Wait());

		IEnumerator Wait()
		{
			for (; frameCount > 0; frameCount--)
				yield return null;
			callback?.Invoke();
		}
	}
}
