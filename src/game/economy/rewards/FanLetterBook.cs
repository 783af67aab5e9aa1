using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Selects the letters that the player receives from fans, so that they only repeat after the player has read all of them.
/// </summary>
static class FanLetterBook
{
	public sealed record Letter(string Line, string Body, int? Level, uint Id, string Greeting, string Sender);

	/// <summary>The file that stores which fan letters the player has read.</summary>
	static string ReadLettersPath => Path.Combine(SavedSettings.Folder, "LetterFromFans.txt");

	static List<Letter> Load() => [.. ReadExcel.Rows("DataDesign/Content_LetterFromFans").Select(static row =>
		new Letter(row.Text("line"), row.Text("body"), row.IntOrNone("fan_level"), row.UInt("id"), row.Text("greeting"), row.Text("sender")))];

	/// <summary>Selects the player's next fan letter and marks it as read. Returns null if there are no letters.</summary>
	public static Letter? TakeNext(int level)
	{
		var letters = Load();
		var readIds = ReadIds();
		var randomLetters = letters.FindAll(static l => l.Level == null);
		var unread = randomLetters.FindAll(l => !readIds.Id.Contains(l.Id));
		var letter = letters.Find(l => l.Level == level) ?? CoordinateSysExt.RandomGet(unread.Count > 0 ? unread : randomLetters);
		if (letter != null && !readIds.Id.Contains(letter.Id))
		{
			readIds.Id.Add(letter.Id);
			ChangeFile(() => SafeFile.Write(ReadLettersPath, readIds.ToByteArray()));
		}
		return letter;
	}

	/// <summary>Forgets which fan letters were read, because the player has switched accounts.</summary>
	public static void ClearReadLetters() => ChangeFile(static () => File.Delete(ReadLettersPath));

	// If the file can't be changed, the player gets some letters again, or misses some of them.
	static void ChangeFile(Action change)
	{
		try
		{
			change();
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't change {ReadLettersPath}: {e.Message}");
		}
	}

	static LetterIdData ReadIds()
	{
		if (!File.Exists(ReadLettersPath))
			return new();
		try
		{
			return LetterIdData.Parser.ParseFrom(File.ReadAllBytes(ReadLettersPath));
		}
		catch (Exception e) when (e is InvalidProtocolBufferException or IOException or UnauthorizedAccessException)
		{
			Log.Error(e, ReadLettersPath);
			return new();
		}
	}
}
