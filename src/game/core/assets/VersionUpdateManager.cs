using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Copies files from the installation to the data folder when the game is started for the first time.</summary>
public sealed class VersionUpdateManager : Component
{
	const string ListFile = "files.txt";

	protected override void OnStarted() => MonoHelper.WaitFrame(1, CheckExtractResource);

	public void CheckExtractResource()
	{
		if (!File.Exists(Util.DataPath + ListFile))
			StartRoutine(Extract());
	}

	IEnumerator Extract()
	{
		string from = Util.AppContentPath(), to = Util.DataPath;
		if (!File.Exists(from + ListFile))
			yield break;
		if (Directory.Exists(to))
			Directory.Delete(to, recursive: true);
		Directory.CreateDirectory(to);
		foreach (var line in File.ReadLines(from + ListFile))
		{
			var name = line.Split('|')[0].Trim();
			if (name.Length > 0 && !Copy(from, to, name))
				yield break;
			yield return Wait.EndOfFrame;
		}
		// Copy the list of files last, because its presence shows that all other files have been copied.
		Copy(from, to, ListFile);
	}

	static bool Copy(string from, string to, string name)
	{
		try
		{
			var target = Path.GetFullPath(to + name);
			if (!target.StartsWith(Path.GetFullPath(to), StringComparison.Ordinal))
				throw new IOException($"{name} is outside the content folder");
			Directory.CreateDirectory(Path.GetDirectoryName(target)!);
			File.Copy(from + name, target, overwrite: true);
			return true;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error($"Can't copy {name}, trying again at the next start: {e.Message}");
			return false;
		}
	}
}
