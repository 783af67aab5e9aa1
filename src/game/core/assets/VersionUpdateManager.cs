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
		string sourceFolder = Util.AppContentPath(), targetFolder = Util.DataPath;
		if (!File.Exists(sourceFolder + ListFile))
			yield break;
		if (Directory.Exists(targetFolder))
			Directory.Delete(targetFolder, recursive: true);
		Directory.CreateDirectory(targetFolder);
		foreach (var line in File.ReadLines(sourceFolder + ListFile))
		{
			var name = line.Split('|')[0].Trim();
			if (name.Length > 0 && !Copy(sourceFolder, targetFolder, name))
				yield break;
			yield return Wait.EndOfFrame;
		}
		// Copy the list of files last, because its presence shows that all other files have been copied.
		Copy(sourceFolder, targetFolder, ListFile);
	}

	static bool Copy(string sourceFolder, string targetFolder, string name)
	{
		try
		{
			var target = Path.GetFullPath(targetFolder + name);
			if (!target.StartsWith(Path.GetFullPath(targetFolder), StringComparison.Ordinal))
				throw new IOException($"{name} is outside the content folder");
			Directory.CreateDirectory(Path.GetDirectoryName(target)!);
			File.Copy(sourceFolder + name, target, overwrite: true);
			return true;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error($"Can't copy {name}, trying again at the next start: {e.Message}");
			return false;
		}
	}
}
