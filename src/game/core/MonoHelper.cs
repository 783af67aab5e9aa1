using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Runs routines for code that is no component.</summary>
public sealed class MonoHelper : MonoSingleton<MonoHelper>
{
	/// <summary>Outlives views and windows.</summary>
	public static Routine StartRoutine(IEnumerator steps) => Routine.Start(steps, Instance);

	public static void StopRoutine(Routine? routine) => routine?.Stop();

	/// <summary>Calls back that many rendered frames from now; at once for none.</summary>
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
