using System.Text;

namespace Common;

/// <summary>Writes files so that a crash leaves either the old or the new content, never half of one.</summary>
public static class SafeFile
{
	public static void Write(string path, ReadOnlySpan<byte> bytes)
	{
		var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
		Directory.CreateDirectory(folder);
		var draft = Path.Combine(folder, $".{Path.GetFileName(path)}.{Environment.ProcessId}");
		using (var file = new FileStream(draft, FileMode.Create, FileAccess.Write))
		{
			file.Write(bytes);
			file.Flush(flushToDisk: true);
		}
		File.Move(draft, path, overwrite: true);
	}

	public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}
