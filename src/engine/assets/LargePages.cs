using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Fresh memory in pages of 2 MB. Else Linux brings it in pieces of 4 KB, each when it is first written to, which takes longer than to
/// fill it with a picture.
/// </summary>
public static partial class LargePages
{
	const nint Size = 2 << 20;

	[LibraryImport("libc")]
	private static partial int madvise(nint start, nint length, int advice);

	/// <summary>For memory that nothing has been written to. Only whole pages that lie in it become large.</summary>
	public static void Ask(nint start, nint length)
	{
		const int Large = 14;
		var (first, end) = ((start + Size - 1) & -Size, (start + length) & -Size);
		if (OperatingSystem.IsLinux() && end > first)
			_ = madvise(first, end - first, Large);
	}
}
