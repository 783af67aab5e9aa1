using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Every text that the player sees, by its id, in the language that was chosen.</summary>
public sealed class TextManager : Singleton<TextManager>
{
	const string Table = "DataDesign/MTF", LanguageTable = "DataDesign/Languages";
	const string LangTypeKey = "LangType";

	static readonly string[] notLanguages = ["id", "length limit", "type", "context and comments", ""];

	/// <param name="Name">its own, which also heads its texts</param>
	/// <param name="Server">what the server calls it</param>
	/// <param name="Machine">the code by which machines name it</param>
	/// <param name="Signs">the manner in which its Chinese signs are drawn; "" without any</param>
	/// <param name="Decimal">its sign before tenths</param>
	sealed record Language(string Name, string Server, string Machine, string Signs, string Decimal)
	{
		public NumberFormatInfo Numbers { get; } = new() { NumberDecimalSeparator = Decimal, NumberGroupSeparator = Decimal == "," ? "." : "," };

		public string Key { get; } = Name.ToLowerInvariant();
	}

	static readonly MtfText nothing = new("", [], 0, TextType.None);

	readonly Dictionary<string, MtfText> hintTexts = [];
	List<Language> languages = [];
	bool initialed;
	int index;

	Language Current
	{
		get
		{
			Initial();
			return languages[index];
		}
	}

	/// <summary>An unknown id gives an empty text, and once a line in the log.</summary>
	public MtfText this[string id]
	{
		get
		{
			Initial();
			if (hintTexts.TryGetValue(id, out var text))
				return text;
			if (id.StartsWith("TXT_", StringComparison.Ordinal))
				Missing.Report($"No text \"{id}\"");
			return nothing;
		}
	}

	/// <summary>How the player's language writes numbers that he reads. What is stored or sent keeps its own format.</summary>
	public NumberFormatInfo Numbers => Current.Numbers;

	/// <summary>A text with values in its gaps.</summary>
	public string Fill(string id, params ReadOnlySpan<object?> values) => string.Format(Numbers, this[id], values);

	/// <summary>Reads the texts once: in the language that was chosen, else in the machine's.</summary>
	public void Initial()
	{
		if (initialed)
			return;
		ReadLanguages();
		LoadHintTexts(ChosenLanguage());
		// Later the table may have its languages in another order.
		if (Stored.GetInt(LangTypeKey, -1) >= 0)
			Stored.Set(LangTypeKey, languages[index].Name);
		initialed = true;
		Text.Translate = id => this[id];
	}

	internal void ReadLanguages() => languages =
		[.. ReadExcel.Rows(LanguageTable).Select(static row => new Language(row.Text("name"), row.Text("server"), row.Text("machine"), row.Text("signs"), row.OneOf("decimal", ".", ",")))];

	/// <summary>It is kept by name. Games before this one kept its place in the table.</summary>
	int ChosenLanguage()
	{
		var named = languages.FindIndex(l => l.Name == Stored.GetText(LangTypeKey));
		return named >= 0 ? named : Stored.GetInt(LangTypeKey, MachineLanguage());
	}

	int MachineLanguage()
	{
		var name = Device.Language.ToLowerInvariant();
		// Where nothing else is said, the place tells which signs are meant.
		var code = name.StartsWith("zh") && !name.Contains("hans") && (name.Contains("hant") || name.Contains("tw") || name.Contains("hk") || name.Contains("mo"))
			? "zh-hant" : name.Split('-')[0];
		return Math.Max(0, languages.FindIndex(l => l.Machine == code));
	}

	/// <param name="language">its place in the table; the first instead of one that is not there</param>
	public void LoadHintTexts(int language)
	{
		foreach (var column in ReadExcel.GameReadExcel(Table, 1)[0].Columns)
			if (!notLanguages.Contains(column.ToLowerInvariant()) && !languages.Exists(l => l.Name == column))
				Missing.Report($"No language \"{column}\" in {LanguageTable}");

		index = language >= 0 && language < languages.Count ? language : 0;
		var texts = ReadExcel.Rows(Table).Select(row => ReadText(row, languages[index].Name, languages[0].Name)).ToList();
		hintTexts.Clear();
		foreach (var (id, text) in texts)
			hintTexts[id] = text;
		Text.PreferSigns(languages[index].Signs is { Length: > 0 } signs ? signs : "SC");
	}

	/// <param name="instead">the language of texts that are not translated yet</param>
	static (string Id, MtfText Text) ReadText(TableRow row, string language, string instead)
	{
		var (id, text) = (row.Text("id"), row.Text(row.Has(language) ? language : instead));
		List<string> parts = text.Length == 0 ? [""] : [.. text.Split('|', StringSplitOptions.RemoveEmptyEntries)];
		return (id, new(id, parts, row.IntOrNone("length limit") ?? 0, TextType.None));
	}

	/// <summary>The language by its place among the table's languages. Setting it reads its texts and remembers it.</summary>
	public int currentLangType
	{
		get
		{
			Initial();
			return index;
		}
		set
		{
			Initial();
			LoadHintTexts(value);
			Stored.Set(LangTypeKey, languages[index].Name);
		}
	}

	/// <param name="type">one of <see cref="GetLangTypes"/></param>
	public void SetLangType(string type)
	{
		var language = languages.FindIndex(l => l.Key == type);
		if (language < 0)
		{
			Log.Error($"[TextManager] language not supported: {type}");
			return;
		}
		currentLangType = language;
		Game.Instance.SendExternalMsg(new ChangeLangeuageMsg { Language = GetLangStr() });
	}

	/// <summary>The languages' own names in lower case.</summary>
	public List<string> GetLangTypes() => languages.ConvertAll(static l => l.Key);

	/// <summary>A language's name as the player reads it.</summary>
	public string GetLangName(string type) => languages.Find(l => l.Key == type)!.Name;

	public string GetCurrLangType() => Current.Key;

	/// <summary>What the server calls the present language.</summary>
	public string GetLangStr() => Current.Server;
}
