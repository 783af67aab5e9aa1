using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What fans write. Some letters belong to a level of fans; others are drawn, and none comes again before all have been read.</summary>
static class FanLetterBook
{
	/// <param name="Line">stands under the name as it is</param>
	public sealed record Letter(string Line, string Body, int? Level, uint Id, string Greeting, string Sender);

	/// <summary>Letters that were shown.</summary>
	static string ReadFile => Path.Combine(Stored.Folder, "LetterFromFans.txt");

	static List<Letter> Load() => [.. ReadExcel.Rows("DataDesign/Content_LetterFromFans").Select(static row =>
		new Letter(row.Text("line"), row.Text("body"), row.IntOrNone("fan_level"), row.UInt("id"), row.Text("greeting"), row.Text("sender")))];

	/// <param name="level">from 1</param>
	/// <returns>null for a book without letters</returns>
	public static Letter? Pick(int level)
	{
		var letters = Load();
		var known = ReadIds();
		var drawn = letters.FindAll(static l => l.Level == null);
		var unread = drawn.FindAll(l => !known.Id.Contains(l.Id));
		var letter = letters.Find(l => l.Level == level) ?? CoordinateSysExt.RandomGet(unread.Count > 0 ? unread : drawn);
		if (letter != null && !known.Id.Contains(letter.Id))
		{
			known.Id.Add(letter.Id);
			SafeFile.Write(ReadFile, known.ToByteArray());
		}
		return letter;
	}

	/// <summary>For another account, to whom all of them are new.</summary>
	public static void ClearRead() => File.Delete(ReadFile);

	static LetterIdData ReadIds()
	{
		if (!File.Exists(ReadFile))
			return new();
		try
		{
			return LetterIdData.Parser.ParseFrom(File.ReadAllBytes(ReadFile));
		}
		catch (InvalidProtocolBufferException e)
		{
			Log.Error(e, ReadFile);
			return new();
		}
	}
}
