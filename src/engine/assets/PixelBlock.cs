using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Pixels outside the collected memory: that would grow with each large picture, and shrink late.</summary>
public sealed unsafe class PixelBlock(int length) : IDisposable
{
	nint start = Make(length);

	public nint Start => start;

	static nint Make(int length)
	{
		var start = (nint)NativeMemory.AllocZeroed((nuint)length);
		LargePages.Ask(start, length);
		return start;
	}

	public Span<byte> Bytes => new((void*)start, start == 0 ? 0 : length);

	public void Dispose()
	{
		Free();
		GC.SuppressFinalize(this);
	}

	~PixelBlock() => Free();

	// Two threads may let go of it at once.
	void Free() => NativeMemory.Free((void*)Interlocked.Exchange(ref start, 0));
}
