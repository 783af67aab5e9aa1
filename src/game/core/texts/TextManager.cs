using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Provides all texts of the user interface in the player's language.</summary>
public sealed class TextManager : Singleton<TextManager>
{
	const string Table = "DataDesign/MTF", LanguageTable = "DataDesign/Languages";
	const string LangTypeKey = "LangType";

	static readonly string[] otherColumns = ["id", "length limit", "type", "context and comments", ""];

	/// <summary>A language in which the game is available.</summary>
	/// <param name="Name">The language's own name, which is also its column in the table of texts</param>
	/// <param name="ServerName">The server's name for the language</param>
	/// <param name="ChineseVariant">The regional form of Chinese characters, such as "SC" for simplified ones</param>
	sealed record Language(string Name, string ServerName, string SystemCode, string ChineseVariant, string DecimalSeparator)
	{
		public NumberFormatInfo Numbers { get; } = new()
		{
			NumberDecimalSeparator = DecimalSeparator,
			NumberGroupSeparator = DecimalSeparator == "," ? "." : ",",
		};

		public string Key { get; } = Name.ToLowerInvariant();
	}

	static readonly MtfText emptyText = new("", [], 0, TextType.None);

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

	/// <summary>Returns a text in the player's language by its ID. Returns an empty text if the ID doesn't exist.</summary>
	public MtfText this[string id]
	{
		get
		{
			Initial();
			if (hintTexts.TryGetValue(id, out var text))
				return text;
			if (id.StartsWith("TXT_", StringComparison.Ordinal))
				MissingAssets.Report($"No text \"{id}\"");
			return emptyText;
		}
	}

	/// <summary>The number format of the player's language, which must only be used for text on the screen.</summary>
	public NumberFormatInfo Numbers => Current.Numbers;

	/// <summary>Returns a text in the player's language and replaces its placeholders with values.</summary>
	public string Fill(string id, params ReadOnlySpan<object?> values) => string.Format(Numbers, this[id], values);

	/// <summary>Loads the texts in the language that the player has chosen, or in the operating system's language.</summary>
	public void Initial()
	{
		if (initialed)
			return;
		ReadLanguages();
		LoadHintTexts(GetChosenLanguage());
		// Save the name of the player's language, because its position in the table of languages can change.
		if (SavedSettings.GetInt(LangTypeKey, -1) >= 0)
			SavedSettings.Set(LangTypeKey, languages[index].Name);
		initialed = true;
		Text.Translate = id => this[id];
	}

	internal void ReadLanguages() => languages = [.. ReadExcel.Rows(LanguageTable).Select(static row =>
		new Language(row.Text("name"), row.Text("server"), row.Text("machine"), row.Text("signs"), row.OneOf("decimal", ".", ",")))];

	/// <summary>
	/// Returns the position of the player's language in the table of languages. Older versions saved this position; newer versions save the
	/// language's name.
	/// </summary>
	int GetChosenLanguage()
	{
		var languageIndex = languages.FindIndex(l => l.Name == SavedSettings.GetText(LangTypeKey));
		return languageIndex >= 0 ? languageIndex : SavedSettings.GetInt(LangTypeKey, GetSystemLanguage());
	}

	int GetSystemLanguage()
	{
		var name = Device.Language.ToLowerInvariant();
		// If the operating system doesn't specify simplified or traditional Chinese, choose by the player's country.
		var isTraditional = name.StartsWith("zh") && !name.Contains("hans")
			&& (name.Contains("hant") || name.Contains("tw") || name.Contains("hk") || name.Contains("mo"));
		var code = isTraditional ? "zh-hant" : name.Split('-')[0];
		return Math.Max(0, languages.FindIndex(l => l.SystemCode == code));
	}

	/// <summary>
	/// Loads all texts of a language, given its index in the table of languages. If the index is invalid, loads the first language.
	/// </summary>
	public void LoadHintTexts(int language)
	{
		foreach (var column in ReadExcel.GameReadExcel(Table, 1)[0].Columns)
			if (!otherColumns.Contains(column.ToLowerInvariant()) && !languages.Exists(l => l.Name == column))
				MissingAssets.Report($"No language \"{column}\" in {LanguageTable}");

		index = language >= 0 && language < languages.Count ? language : 0;
		var texts = ReadExcel.Rows(Table).Select(row => ReadText(row, languages[index].Name, languages[0].Name)).ToList();
		hintTexts.Clear();
		foreach (var (id, text) in texts)
			hintTexts[id] = text;
		Text.SetCjkRegion(languages[index].ChineseVariant is { Length: > 0 } variant ? variant : "SC");
	}

	/// <summary>Reads one text from a row of the table of texts.</summary>
	/// <param name="fallbackLanguage">The language to use if the text hasn't been translated</param>
	static (string Id, MtfText Text) ReadText(TableRow row, string language, string fallbackLanguage)
	{
		var (id, text) = (row.Text("id"), row.Text(row.Has(language) ? language : fallbackLanguage));
		List<string> parts = text.Length == 0 ? [""] : [.. text.Split('|', StringSplitOptions.RemoveEmptyEntries)];
		return (id, new(id, parts, row.IntOrNone("length limit") ?? 0, TextType.None));
	}

	/// <summary>
	/// The position of the current language in the table of languages. Setting it loads the language's texts and saves the new language.
	/// </summary>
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
			SavedSettings.Set(LangTypeKey, languages[index].Name);
		}
	}

	/// <summary>Changes the language of the game and informs the server.</summary>
	/// <param name="type">The language's name, as returned by GetLangTypes</param>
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

	/// <summary>Returns the names of all languages in which the game is available, in lower case.</summary>
	public List<string> GetLangTypes() => languages.ConvertAll(static l => l.Key);

	/// <summary>Returns the name of a language for display.</summary>
	public string GetLangName(string type) => languages.Find(l => l.Key == type)!.Name;

	public string GetCurrLangType() => Current.Key;

	/// <summary>Returns the name that the server uses for the current language.</summary>
	public string GetLangStr() => Current.ServerName;
}
