using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Stores the pixels of an image in unmanaged memory, so that they can be freed without waiting for the garbage collector.
/// </summary>
public sealed unsafe partial class PixelBlock(int length) : IDisposable
{
	[LibraryImport("libc")]
	private static partial int madvise(nint start, nint length, int advice);

	nint start = Allocate(length);

	public nint Start => start;

	/// <summary>Allocates the memory. On Linux, large blocks use memory pages of 2 MB, because allocating many small pages is slow.</summary>
	static nint Allocate(int length)
	{
		const nint HugePageSize = 2 << 20;
		const int MadvHugepage = 14;
		var start = (nint)NativeMemory.AllocZeroed((nuint)length);
		var (first, end) = ((start + HugePageSize - 1) & -HugePageSize, (start + length) & -HugePageSize);
		if (OperatingSystem.IsLinux() && end > first)
			_ = madvise(first, end - first, MadvHugepage);
		return start;
	}

	public Span<byte> Bytes => new((void*)start, start == 0 ? 0 : length);

	public void Dispose()
	{
		Free();
		GC.SuppressFinalize(this);
	}

	~PixelBlock() => Free();

	// Swap the pointer atomically, because two threads may free the memory at the same time.
	void Free() => NativeMemory.Free((void*)Interlocked.Exchange(ref start, 0));
}
