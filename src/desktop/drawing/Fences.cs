using Raylib_cs;

namespace Desktop;

/// <summary>
/// Works around a crash in the software renderer. At each change of the drawing surface, the driver creates a fence to synchronise its
/// threads. The driver may free this fence too early, so this class holds a reference to it.
/// </summary>
static unsafe class Fences
{
	const uint SyncGpuCommandsComplete = 0x9117;

	static readonly bool isNeeded = Gl.IsSoftwareRenderer;
	static readonly delegate* unmanaged<uint, uint, nint> fenceSync =
		(delegate* unmanaged<uint, uint, nint>)Gl.GetProcAddress("glFenceSync");
	static readonly delegate* unmanaged<nint, void> deleteSync = (delegate* unmanaged<nint, void>)Gl.GetProcAddress("glDeleteSync");

	/// <summary>
	/// The GPU fences that the driver created in the last second or so. They aren't released yet, because the driver may still use them.
	/// </summary>
	static readonly nint[] fences = new nint[1024];

	static int nextIndex;
	static uint currentSurface;

	/// <summary>
	/// Prevents the driver from crashing when the game changes the drawing surface. Call this before drawing on another surface.
	/// </summary>
	/// <param name="surface">The framebuffer id of the new surface, or 0 for the window</param>
	public static void SwitchTo(uint surface)
	{
		if (surface != currentSurface)
			KeepCurrentFence();
		currentSurface = surface;
	}

	/// <summary>
	/// Stores a reference to the driver's current GPU fence, so that the driver can't free it too early. This is slow, so only call it when
	/// the driver's command queue is being flushed anyway.
	/// </summary>
	public static void KeepCurrentFence()
	{
		if (!isNeeded)
			return;
		Rlgl.DrawRenderBatchActive();
		deleteSync(fences[nextIndex]);
		fences[nextIndex] = fenceSync(SyncGpuCommandsComplete, 0);
		nextIndex = (nextIndex + 1) % fences.Length;
	}
}
