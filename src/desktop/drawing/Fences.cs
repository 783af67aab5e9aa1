using Raylib_cs;

namespace Desktop;

/// <summary>
/// Keeps the software driver from damaging memory. What was drawn on a surface goes to its threads when another one's turn comes, with a
/// fence that counts who is done, and it may free that while the last thread still unlocks it. Who asks for the fence has a share in it.
/// </summary>
static unsafe class Fences
{
	const uint AllDone = 0x9117;

	static readonly bool needed = Gl.InSoftware;
	static readonly delegate* unmanaged<uint, uint, nint> ask = (delegate* unmanaged<uint, uint, nint>)Gl.Find("glFenceSync");
	static readonly delegate* unmanaged<nint, void> free = (delegate* unmanaged<nint, void>)Gl.Find("glDeleteSync");

	/// <summary>Of about a second. By then even a thread that the system has put aside has unlocked its own.</summary>
	static readonly nint[] held = new nint[1024];

	static int next;
	static uint drawnOn;

	/// <summary>Before something is drawn on this surface, or on the window, which is 0.</summary>
	public static void SwitchTo(uint surface)
	{
		if (surface != drawnOn)
			Add();
		drawnOn = surface;
	}

	/// <summary>
	/// Where the driver hands over what was drawn, or has just done so. Anywhere else it would do so because of this, and that costs time.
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
