using Raylib_cs;

namespace Desktop;

/// <summary>
/// Works around a crash in the software renderer. At each change of the drawing surface, the driver creates a fence to synchronise its
/// threads. The driver may free this fence too early, so this class holds a reference to it.
/// </summary>
static unsafe class Fences
{
	const uint SyncGpuCommandsComplete = 0x9117;

	static readonly bool needed = Gl.InSoftware;
	static readonly delegate* unmanaged<uint, uint, nint> fenceSync = (delegate* unmanaged<uint, uint, nint>)Gl.Find("glFenceSync");
	static readonly delegate* unmanaged<nint, void> free = (delegate* unmanaged<nint, void>)Gl.Find("glDeleteSync");

	/// <summary>
	/// The GPU fences that the driver created in the last second or so. They aren't released yet, because the driver may still use them.
	/// </summary>
	static readonly nint[] held = new nint[1024];

	static int next;
	static uint drawnOn;

	/// <summary>
	/// Prevents the driver from crashing when the game changes the drawing surface. Call this before drawing on another surface.
	/// </summary>
	/// <param name="surface">The framebuffer id of the new surface, or 0 for the window</param>
	public static void SwitchTo(uint surface)
	{
		if (surface != drawnOn)
			Add();
		drawnOn = surface;
	}

	/// <summary>
	/// Stores a reference to the driver's current GPU fence, so that the driver can't free it too early. This is slow, so only call it when
	/// the driver's command queue is being flushed anyway.
	/// </summary>
	public static void Add()
	{
		if (!needed)
			return;
		Rlgl.DrawRenderBatchActive();
		free(held[next]);
		held[next] = fenceSync(SyncGpuCommandsComplete, 0);
		next = (next + 1) % held.Length;
	}
}
