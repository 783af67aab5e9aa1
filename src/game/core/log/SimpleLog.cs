using System.Globalization;
using System.Text;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Writes a log file for each round of a match, for debugging.</summary>
public sealed class SimpleLog : Singleton<SimpleLog>, IGameMessageReceiver
{
	const int KeptFolders = 5;

	string currentGameLogDir = "", currentLogFilePath = "";
	StreamWriter? writer;

	public LogLevel LogLevel { get; set; }

	public string LogRootDir { get; } = Path.Combine(SavedSettings.Folder, "Log");

	/// <summary>Creates the log folder of a new match and deletes old ones.</summary>
	public void ConfigLogDir(string baseDir)
	{
		if (LogLevel == LogLevel.Off)
			return;
		Guard(() =>
		{
			currentGameLogDir = baseDir;
			Directory.CreateDirectory(baseDir);
			foreach (var old in new DirectoryInfo(LogRootDir).GetDirectories().OrderByDescending(d => d.CreationTimeUtc).Skip(KeptFolders))
				DeleteDirectory(old.FullName);
		});
	}

	/// <summary>Starts the log file of a new round.</summary>
	/// <param name="withText">Whether to write a text log in addition to the match commands for the replay</param>
	public void CreateLog(string file, bool withText = true)
	{
		if (LogLevel == LogLevel.Off)
			return;
		Close();
		currentLogFilePath = file;
		if (!withText)
			return;
		// Use the same line endings on all systems, so that the logs of two clients can be compared.
		Guard(() => writer = new StreamWriter(Path.Combine(currentGameLogDir, file), append: false, new UTF8Encoding(false))
		{
			AutoFlush = true,
			NewLine = "\n"
		});
	}

	public void LogFatal(string text) => Write(LogLevel.Fatal, text);

	public void LogInfo(string text) => Write(LogLevel.Info, text);

	public void LogDebug(string text) => Write(LogLevel.Debug, text);

	void Write(LogLevel level, string text)
	{
		if (writer is { } openWriter && LogLevel >= level)
			Guard(() => openWriter.WriteLine(text));
	}

	/// <summary>
	/// Saves the round's match commands next to its log file, so that the round can be replayed. Returns the path of the saved file, or null
	/// if logging is off.
	/// </summary>
	public string? WriteRoundBuffer()
	{
		if (LogLevel == LogLevel.Off)
			return null;
		var path = $"{currentGameLogDir}/{Path.GetFileNameWithoutExtension(currentLogFilePath)}rep{Game.Instance.BallPosIndex}.bin";
		Guard(() => FrameManager.Instance.DumpBuffer(path));
		return path;
	}

	public void Close()
	{
		if (writer is { } openWriter)
			Guard(openWriter.Dispose);
		writer = null;
	}

	public void DeleteDirectory(string target_dir)
	{
		foreach (var file in Directory.GetFiles(target_dir))
		{
			File.SetAttributes(file, FileAttributes.Normal);
			File.Delete(file);
		}
		foreach (var folder in Directory.GetDirectories(target_dir))
			DeleteDirectory(folder);
		Directory.Delete(target_dir);
	}

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.OpStartGame)
			BeginFolder();
	}

	/// <summary>Creates a log folder that is named after the current time.</summary>
	public void BeginFolder()
	{
		if (LogLevel != LogLevel.Off)
			ConfigLogDir(GetUnusedFolder(
				Path.Combine(LogRootDir, TimeHelper.LocalTime.ToString("yyyyMMdd-hhmmss", CultureInfo.InvariantCulture))));
	}

	/// <summary>Whether a text log of the match is being written. Check this first if the text for the log takes long to create.</summary>
	public bool IsWriting => writer != null;

	/// <summary>
	/// Adds a number to the name of a log folder that already exists. The names contain the time in 12-hour format, so they can repeat on the
	/// same day.
	/// </summary>
	static string GetUnusedFolder(string path)
	{
		var folder = path;
		for (var i = 2; Directory.Exists(folder); i++)
			folder = $"{path}-{i}";
		return folder;
	}

	/// <summary>Catches errors while writing log files, because they must not interrupt the match.</summary>
	static void Guard(Action action) => Fault.Guard(action, "The match log");
}
