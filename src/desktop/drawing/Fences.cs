using Raylib_cs;

namespace Desktop;

/// <summary>
/// Works around a crash in the software renderer. At each change of the drawing surface, the driver creates a fence to synchronise its
/// threads. The driver may free this fence too early, so this class holds a reference to it.
/// </summary>
static unsafe class Fences
{
	const uint AllDone = 0x9117;

	static readonly bool needed = Gl.InSoftware;
	static readonly delegate* unmanaged<uint, uint, nint> ask = (delegate* unmanaged<uint, uint, nint>)Gl.Find("glFenceSync");
	static readonly delegate* unmanaged<nint, void> free = (delegate* unmanaged<nint, void>)Gl.Find("glDeleteSync");

	/// <summary>The most recent fences, from about the last second. The driver no longer uses older fences.</summary>
	static readonly nint[] held = new nint[1024];

	static int next;
	static uint drawnOn;

	/// <summary>
	/// Keeps the current fence in memory if the drawing surface changes.
	/// Call this before each change. The framebuffer id of the window is 0.
	/// </summary>
	public static void SwitchTo(uint surface)
	{
		if (surface != drawnOn)
			Add();
		drawnOn = surface;
	}

	/// <summary>
	/// Keeps the driver's current fence in memory. This is slow, so only call it when the driver's command queue is being flushed anyway.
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
