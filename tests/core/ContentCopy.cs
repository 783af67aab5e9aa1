namespace Tests;

/// <summary>A temporary copy of some content files, which a test can change.</summary>
sealed class ContentCopy : IDisposable
{
	public string Folder { get; } = Directory.CreateTempSubdirectory("penalty-content-").FullName;

	/// <summary>Copies content files to a temporary folder.</summary>
	/// <param name="files">The files to copy, or none to copy all of them</param>
	public ContentCopy(params string[] files)
	{
		var source = ServerUnderTest.ContentFolder;
		foreach (var file in files.Length > 0
			? files
			: Directory.EnumerateFiles(source, "*", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(source, f)))
			File.Copy(Path.Combine(source, file), GetWritablePath(file));
	}

	string GetWritablePath(string file)
	{
		var path = Path.Combine(Folder, file);
		Directory.CreateDirectory(Path.GetDirectoryName(path)!);
		return path;
	}

	public void Write(string file, string text) => File.WriteAllText(GetWritablePath(file), text);

	/// <summary>Replaces text in a file.</summary>
	/// <returns>The number of the first changed line</returns>
	public int Change(string file, string oldText, string newText)
	{
		var text = File.ReadAllText(GetWritablePath(file));
		Assert.Contains(oldText, text);
		Write(file, text.Replace(oldText, newText));
		return text.AsSpan(0, text.IndexOf(oldText, StringComparison.Ordinal)).Count('\n') + 1;
	}

	public void Dispose() => Directory.Delete(Folder, recursive: true);
}
