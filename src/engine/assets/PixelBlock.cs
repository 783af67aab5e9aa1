using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Pixels outside the collected memory: that would grow with each large picture, and shrink late.</summary>
public sealed unsafe partial class PixelBlock(int length) : IDisposable
{
	[LibraryImport("libc")]
	private static partial int madvise(nint start, nint length, int advice);

	nint start = Make(length);

	public nint Start => start;

	/// <summary>Linux brings fresh memory in pieces of 4 KB, which takes longer than to fill it with a picture. Of a large one it shall bring 2 MB at once.</summary>
	static nint Make(int length)
	{
		const nint Page = 2 << 20;
		const int LargePages = 14;
		var start = (nint)NativeMemory.AllocZeroed((nuint)length);
		var (first, end) = ((start + Page - 1) & -Page, (start + length) & -Page);
		if (OperatingSystem.IsLinux() && end > first)
			_ = madvise(first, end - first, LargePages);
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
