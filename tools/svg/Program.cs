using Engine;

// Parses all SVG files in the content folder and saves them in a cache, so that the game doesn't need to load the SVG library.
if (args is not [var content, var cache])
{
	Console.Error.WriteLine("Usage: penalty-svg CONTENT-FOLDER CACHE-FILE");
	return 2;
}
File.Delete(cache);
SvgCache.Open(cache);
foreach (var file in Directory.EnumerateFiles(content, "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
	SvgCache.Parse(File.ReadAllText(file))?.Dispose();
SvgCache.Save();
// Only the player can read the game's own files, but everyone may read this one.
if (!OperatingSystem.IsWindows())
	File.SetUnixFileMode(cache, File.GetUnixFileMode(cache) | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
return 0;
