using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Pixels outside the collected memory: that would grow with each large picture, and shrink late.</summary>
public sealed unsafe class PixelBlock(int length) : IDisposable
{
	byte* start = (byte*)NativeMemory.AllocZeroed((nuint)length);

	public nint Start => (nint)start;

	public Span<byte> Bytes => new(start, start == null ? 0 : length);

	public void Dispose()
	{
		NativeMemory.Free(start);
		start = null;
		GC.SuppressFinalize(this);
	}

	~PixelBlock() => NativeMemory.Free(start);
}
