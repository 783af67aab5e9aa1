using Raylib_cs;

namespace Desktop;

/// <summary>
/// Works around a crash in the software renderer. When drawing moves to another surface, the driver creates a fence for its threads. It may
/// free the fence while the last thread is still using it. Requesting the same fence here keeps it in memory.
/// </summary>
static unsafe class Fences
{
	const uint AllDone = 0x9117;

	static readonly bool needed = Gl.InSoftware;
	static readonly delegate* unmanaged<uint, uint, nint> ask = (delegate* unmanaged<uint, uint, nint>)Gl.Find("glFenceSync");
	static readonly delegate* unmanaged<nint, void> free = (delegate* unmanaged<nint, void>)Gl.Find("glDeleteSync");

	/// <summary>
	/// The fences of the last second, approximately. After that time, every thread of the driver has finished with its fence.
	/// </summary>
	static readonly nint[] held = new nint[1024];

	static int next;
	static uint drawnOn;

	/// <summary>Call this before drawing on another surface. 0 is the window.</summary>
	public static void SwitchTo(uint surface)
	{
		if (surface != drawnOn)
			Add();
		drawnOn = surface;
	}

	/// <summary>
	/// Keeps the current fence in memory. Only call this when the driver is about to process its queue or has just done so. At other times,
	/// it would interrupt the driver.
	/// </summary>
	public static void Add()
	{
		if (!needed)
			return;
		Rlgl.DrawRenderBatchActive();
		free(held[next]);
		held[next] = ask(AllDone, 0);
		next = (next + 1) % held.Length;
	}
}
