using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What fans write. Some letters belong to a level of fans; others are drawn, and none comes again before all have been read.</summary>
static class FanLetterBook
{
	const string Table = "DataDesign/Content_LetterFromFans";

	/// <param name="Line">stands under the name as it is</param>
	public sealed record Letter(string Line, string Body, int? Level, uint Id, string Greeting, string Sender);

	/// <summary>Letters that were shown.</summary>
	static string ReadFile => Path.Combine(Stored.Folder, "LetterFromFans.txt");

	static List<Letter> Load()
	{
		var rows = ReadExcel.GameReadExcelWithArray(Table);
		List<Letter> letters = [];
		for (var r = 1; r < rows.GetLength(0); r++)
			if (uint.TryParse(rows[r, 3], CultureInfo.InvariantCulture, out var id))
				letters.Add(new(rows[r, 0], rows[r, 1], int.TryParse(rows[r, 2], CultureInfo.InvariantCulture, out var level) ? level : null, id, rows[r, 4], rows[r, 5]));
		return letters;
	}

	/// <param name="level">from 1</param>
	/// <returns>null for a book without letters</returns>
	public static Letter? Take(int level)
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
