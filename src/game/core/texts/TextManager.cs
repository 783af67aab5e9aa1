using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Every text that the player sees, by its id, in the language that was chosen.</summary>
public sealed class TextManager : Singleton<TextManager>
{
	const string Table = "DataDesign/MTF";
	const string LangTypeKey = "LangType";
	const int Thai = 15;

	static readonly string[] notLanguages = ["id", "length limit", "type", "context and comments", ""];

	/// <summary>What the server calls the languages, in the table's order.</summary>
	static readonly string[] serverNames =
	[
		"english", "zhs", "Portuguese", "Spain", "french", "Germany", "Italy", "Russia", "Turkey", "poland",
		"Japan", "Korean", "zht", "Netherlands", "Vietnam", "Thailand", "Indonesia",
	];

	/// <summary>Languages of the machine, in the same order; the second is Chinese written the simple way.</summary>
	static readonly string[] deviceNames =
		["en", "zh", "pt", "es", "fr", "de", "it", "ru", "tr", "pl", "ja", "ko", "zh-hant", "nl", "vi", "th", "id"];

	static readonly MtfText nothing = new("", [], 0, TextType.None);

	readonly Dictionary<string, MtfText> hintTexts = [];
	readonly List<string> langTypes = [];
	readonly Dictionary<string, string> langNames = [];
	bool initialed;
	int index;

	/// <summary>An unknown id gives an empty text, and once a line in the log.</summary>
	public MtfText this[string id]
	{
		get
		{
			Initial();
			if (hintTexts.TryGetValue(id, out var text))
				return text;
			if (id.StartsWith("TXT_", StringComparison.Ordinal))
				Missing.Say($"No text \"{id}\"");
			return nothing;
		}
	}

	/// <summary>Reads the texts once: in the language that was chosen, else in the machine's.</summary>
	public void Initial()
	{
		if (initialed)
			return;
		index = Stored.GetInt(LangTypeKey, DeviceLanguage(Device.Language));
		LoadHintTexts(index);
		initialed = true;
		Text.Translate = id => this[id];
	}

	static int DeviceLanguage(string device)
	{
		var name = device.ToLowerInvariant();
		if (name.StartsWith("zh") && (name.Contains("hant") || name.Contains("tw") || name.Contains("hk") || name.Contains("mo")))
			return Array.IndexOf(deviceNames, "zh-hant");
		return Math.Max(0, Array.IndexOf(deviceNames, name.Split('-')[0]));
	}

	public void LoadHintTexts(int language)
	{
		if (langTypes.Count == 0)
			LoadLangTypes(ReadExcel.GameReadExcel(Table, 1)[0].Columns);
		if (language < 0 || language >= langTypes.Count)
			language = index = 0;

		var texts = ReadExcel.Rows(Table).Select(row => ReadText(row, langNames[langTypes[language]], langNames[langTypes[0]])).ToList();
		hintTexts.Clear();
		foreach (var (id, text) in texts)
			hintTexts[id] = text;
		Text.PreferSigns(LangStr(language) switch { "Japan" => "JP", "Korean" => "KR", "zht" => "TC", _ => "SC" });
	}

	/// <param name="instead">the language of texts that are not translated yet</param>
	static (string Id, MtfText Text) ReadText(TableRow row, string language, string instead)
	{
		var (id, text) = (row.Text("id"), row.Text(row.Has(language) ? language : instead));
		List<string> parts = text.Length == 0 ? [""] : [.. text.Split('|', StringSplitOptions.RemoveEmptyEntries)];
		return (id, new(id, parts, row.IntOrNone("length limit") ?? 0, TextType.None));
	}

	void LoadLangTypes(string[] columns)
	{
		foreach (var column in columns)
		{
			var lower = column.ToLowerInvariant();
			if (notLanguages.Contains(lower))
				continue;
			langTypes.Add(lower);
			langNames.Add(lower, column);
		}
	}

	/// <summary>The language by its place among the table's languages. Setting it reads its texts and remembers it.</summary>
	public int currentLangType
	{
		get => index;
		set
		{
			index = value;
			LoadHintTexts(value);
			Stored.Set(LangTypeKey, index);
		}
	}

	/// <param name="type">one of <see cref="GetLangTypes"/></param>
	public void SetLangType(string type)
	{
		var language = langTypes.IndexOf(type);
		if (language < 0)
		{
			Log.Error($"[TextManager] language not supported: {type}");
			return;
		}
		currentLangType = language;
		Game.Instance.SendExternalMsg(new ChangeLangeuageMsg { Language = GetLangStr() });
	}

	/// <summary>The languages' own names in lower case.</summary>
	public List<string> GetLangTypes() => langTypes;

	/// <summary>A language's name as the player reads it.</summary>
	public string GetLangName(string type) => langNames[type];

	public string GetCurrLangType() => langTypes[index];

	/// <summary>What the server calls the present language.</summary>
	public string GetLangStr() => LangStr(index);

	public static string LangStr(int language) => language >= 0 && language < serverNames.Length ? serverNames[language] : serverNames[0];

	public bool LanguageIsThai => index == Thai;

	public int ThaiLangType => Thai;
}
