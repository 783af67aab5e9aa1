namespace ZT4.Client;

public static class PathHelper
{
	/// <summary>The folder of an asset's path; a name without one stays as it is.</summary>
	public static string NameToBundle(string path)
	{
		path = path.Replace('\\', '/');
		return path.LastIndexOf('/') is >= 0 and var end ? path[..end] : path;
	}
}
