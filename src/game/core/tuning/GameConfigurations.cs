using System.Text;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Manages the tuning values, such as the speed of the ball, which a Lua script defines. Each player in a match has their own copy, because
/// attributes and skills can change the values.
/// </summary>
public sealed class GameConfigurations
{
	/// <summary>
	/// Where changed tuning values are saved if the content folder has no tuning script. Normally, they are saved in the script itself.
	/// </summary>
	public const string CONFIGS_FILE_Assets = "Assets/Resources/GameConfigurations.txt";

	const string ScriptName = "GameConfigurations";
	const string FunctionName = "GetGameConfigurations";
	const string LineEnd = "\r\n";

	static GameConfigurations? instance;

	readonly PlayerTuning myTuning = new(), oppTuning = new();
	readonly LuaEnv luaEnv = new();
	Dictionary<string, object> globalParameters = [];
	Dictionary<string, List<string>>? bones;

	/// <summary>
	/// The original values of all tuning values that <see cref="SetMyGlobalConfig"/> has changed. When the tuning script is reloaded, they
	/// show which values a developer has edited.
	/// </summary>
	readonly Dictionary<string, object> originalValues = [];

	List<ConfigItem>? items;
	int retLineItemIdx = -1;

	/// <summary>
	/// The shared instance. The first access loads the tuning script, and throws an exception if the script is missing or invalid.
	/// </summary>
	public static GameConfigurations Instance
	{
		get
		{
			if (instance == null)
			{
				instance = new();
				Singletons.Register(() => instance = null);
				instance.ReadConfigFromResources(ScriptName, FunctionName);
			}
			return instance;
		}
	}

	public event Action<string, object>? OnMyConfigChanged { add => myTuning.Changed += value; remove => myTuning.Changed -= value; }

	public event Action<string, object>? OnOppConfigChanged { add => oppTuning.Changed += value; remove => oppTuning.Changed -= value; }

	/// <summary>
	/// Reloads the tuning script after a developer has edited it. Values that were changed with <see cref="SetMyGlobalConfig"/> stay changed,
	/// unless the developer has edited them. If the script is invalid, throws an exception and keeps all old values.
	/// </summary>
	public void Reload()
	{
		var oldValues = globalParameters;
		ReadConfigFromResources(ScriptName, FunctionName);
		(items, bones) = (null, null);
		foreach (var (key, originalValue) in originalValues)
			if (globalParameters.TryGetValue(key, out var value) && value.Equals(originalValue))
				SetMyGlobalConfig(key, oldValues[key]);
			else
				originalValues.Remove(key);
	}

	public bool ReadConfigFromResources(string filePath, string functionName)
	{
		var script = ResourceManager.Instance.Load<string>(filePath)
			?? throw new FileNotFoundException($"The tuning script \"{filePath}\" is missing.");
		luaEnv.DoString(script, filePath);
		globalParameters = ReadValues(filePath, functionName);
		myTuning.Reset(globalParameters);
		oppTuning.Reset(globalParameters);
		return true;
	}

	Dictionary<string, object> ReadValues(string filePath, string function)
	{
		using var globals = luaEnv.Global;
		using var definedFunction = globals[function] as LuaFunction;
		return definedFunction != null && luaEnv.CallForTable(function) is { Count: > 0 } values
			? values
			: throw new InvalidDataException($"The tuning script \"{filePath}\" returns no values.");
	}

	public static void Dispose()
	{
		instance?.luaEnv.Dispose();
		instance = null;
	}

	// Methods that read a tuning value, or return the default value if it doesn't exist.

	public T? GetMyConfig<T>(string key) => Read<T>(myTuning.Current, key);

	public T? GetOppConfig<T>(string key) => Read<T>(oppTuning.Current, key);

	public T? GetMyBaseConfig<T>(string key) => Read<T>(myTuning.Base, key);

	static T? Read<T>(Dictionary<string, object> values, string key)
	{
		if (!values.TryGetValue(key, out var value))
			MissingAssets.Report($"No tuning value \"{key}\"");
		return TuningValue.To<T>(value);
	}

	public Dictionary<string, object> my_Parameters => myTuning.Current;

	/// <summary>
	/// Returns all tuning values of the local player, such as the speed of the ball. To change a value, call <see cref="SetMyConfig"/> instead
	/// of writing to the dictionary.
	/// </summary>
	public Dictionary<string, object> GetMyParameters() => myTuning.Current;

	public Dictionary<string, object> GetOppParameters() => oppTuning.Current;

	/// <summary>The names of the bones that move each mesh. The last name in a list is the bone to which the mesh is attached.</summary>
	public Dictionary<string, List<string>> bonesDic =>
		bones ??= ((LuaTable)globalParameters["bonesConfiger"]).ToMap().ToDictionary(p => p.Key, p => ((LuaTable)p.Value).ToList());

	// Changing values. The key must exist.

	public void SetMyConfig(string key, object value) => myTuning.Set(key, value);

	public void SetOppConfig(string key, object value) => oppTuning.Set(key, value);

	public void SetMyBaseConfig(string key, object value) => myTuning.SetBase(key, value);

	public void SetOppBaseConfig(string key, object value) => oppTuning.SetBase(key, value);

	/// <summary>Changes a tuning value for both players until the game closes.</summary>
	public void SetMyGlobalConfig(string key, object value)
	{
		if (!globalParameters.TryGetValue(key, out var originalValue))
			throw new KeyNotFoundException($"No tuning value \"{key}\"");
		originalValues.TryAdd(key, originalValue);
		globalParameters[key] = value;
		myTuning.SetBase(key, value);
		oppTuning.SetBase(key, value);
	}

	public void SetMyConfigs(Dictionary<string, object> map) => myTuning.Replace(map);

	public void SetOppConfigs(Dictionary<string, object> map) => oppTuning.Replace(map);

	public void RevertMyConfigToGlobal() => myTuning.Reset(globalParameters);

	public void RevertOppConfigToGlobal() => oppTuning.Reset(globalParameters);

	/// <summary>Changes the local player's tuning values with lines of Lua, such as p["Att_LeapingScale"]=p["Att_LeapingScale"]*1.2.</summary>
	public void ChangeMyConfig(IReadOnlyList<string> expressionLines, string functionName) =>
		ApplyScript(myTuning, expressionLines, functionName);

	public void ChangeOppConfig(IReadOnlyList<string> expressionLines, string functionName) =>
		ApplyScript(oppTuning, expressionLines, functionName);

	void ApplyScript(PlayerTuning tuning, IReadOnlyList<string> lines, string functionName)
	{
		luaEnv.DoString(GenerateLuaByDicNew(tuning.Current, lines), "chunk");
		foreach (var (key, value) in luaEnv.CallForTable(functionName))
			tuning.SetOrAdd(key, value);
	}

	/// <summary>
	/// Replaces all of the local player's tuning values in a section of the tuning script with empty strings. Skill effects use this to clear
	/// the parameters of earlier effects.
	/// </summary>
	public void ClearMySection(string sectionName) => ClearSection(myTuning, sectionName);

	public void ClearOppSection(string sectionName) => ClearSection(oppTuning, sectionName);

	void ClearSection(PlayerTuning tuning, string sectionName)
	{
		foreach (var item in GetAllItems())
			if (item.IsValidKey && item.SectionName == sectionName && item.Key.Length > 0)
				tuning.Set(item.Key, "");
	}

	/// <summary>
	/// Creates a Lua script that runs the given lines. The script returns a table with the tuning values that these lines read or change. To
	/// keep the script short, all other tuning values are left out.
	/// </summary>
	public string GenerateLuaByDicNew(Dictionary<string, object> paraDic, IReadOnlyList<string> appendLines)
	{
		var script = new StringBuilder("function GetGameConfigurations()\n\tlocal p = { }\n");
		HashSet<string> declared = [];
		foreach (var line in appendLines)
			foreach (var key in GetKeysReadBy(line))
				if (declared.Add(key) && paraDic.TryGetValue(key, out var value) && TuningValue.ToScript(value) is { } luaValue)
					script.Append($"\tp[\"{key}\"]={luaValue}\n");
		foreach (var line in appendLines)
			script.Append(line).Append('\n');
		return script.Append("\treturn p\nend\n").ToString();
	}

	/// <summary>
	/// Returns the names of the tuning values that a line of Lua reads. In a line such as p["A"]=p["B"]*2, the first name is skipped, because
	/// the line sets this value.
	/// </summary>
	static IEnumerable<string> GetKeysReadBy(string line)
	{
		const int KeyOffset = 3;
		var at = line.IndexOf("p[", StringComparison.Ordinal);
		if (at < 0)
			yield break;
		for (at += KeyOffset; at < line.Length && (at = line.IndexOf("p[", at, StringComparison.Ordinal)) >= 0;)
		{
			var from = at + KeyOffset;
			var to = from < line.Length ? line.IndexOf(']', from) : -1;
			if (to < 0)
			{
				Log.Error($"lua script errer: {line}");
				yield break;
			}
			if (to > from)
				yield return line[from..(to - 1)];
			at = to + 1;
		}
	}

	// Methods for the developers' editor of tuning values

	public List<ConfigItem> GetAllItems()
	{
		if (items != null)
			return items;

		List<ConfigItem> lines = items = [];
		// Normalise the line endings of the tuning script, because text editors can change them.
		var script = (ResourceManager.Instance.Load<string>(ScriptName) ?? "").ReplaceLineEndings(LineEnd);
		StringHelper.MakeSeparatorList(script, [LineEnd], (text, from, to) =>
		{
			var item = ConfigItem.Read(text[from..to], lines.LastOrDefault()?.SectionName ?? "");
			if (item is { IsValidKey: false, IsSection: false } && item.Content.Contains("ret", StringComparison.Ordinal))
				retLineItemIdx = lines.Count;
			lines.Add(item);
		});
		if (retLineItemIdx < 0)
			retLineItemIdx = items.Count - 2;
		return items;
	}

	public List<ConfigItem> GetSectionAllConfig(string sectionName) => GetAllItems().FindAll(i => i.SectionName == sectionName);

	public List<string> GetSectionAllKeys(string sectionName) => [.. GetSectionAllConfig(sectionName).Select(i => i.Key)];

	/// <summary>Returns the tuning script with changed values.</summary>
	/// <param name="appendLines">Additional lines of Lua, which are inserted before the script's return statement</param>
	public string GenerateLuaByDic(Dictionary<string, object> paraDic, IReadOnlyList<string>? appendLines)
	{
		StringBuilder script = new();
		var allItems = GetAllItems();
		for (var i = 0; i < allItems.Count; i++)
		{
			if (allItems[i].IsValidKey)
				if (paraDic.TryGetValue(allItems[i].Key, out var value) && TuningValue.ToScript(value) is { } luaValue)
					allItems[i].Value = luaValue;
				else
					Log.Error($"key:{allItems[i].Key} analyze error : not in the given values");
			if (i == retLineItemIdx)
				foreach (var line in appendLines ?? [])
					script.Append(line).Append(LineEnd);
			allItems[i].AppendToBuilder(script);
		}
		return script.ToString();
	}

	/// <summary>Saves changed tuning values to the script file.</summary>
	public void SaveValues(IReadOnlyDictionary<string, object> values)
	{
		var file = Assets.FindFile(ScriptName, ".lua") ?? CONFIGS_FILE_Assets;
		var lines = File.ReadAllText(file).Split('\n');
		for (var i = 0; i < lines.Length; i++)
			if (ConfigItem.Read(lines[i], "") is { IsValidKey: true } item && values.TryGetValue(item.Key, out var value)
				&& TuningValue.ToScript(value) is { } luaValue)
			{
				var afterEqualSign = lines[i].IndexOf('=', lines[i].IndexOf($"\"{item.Key}\"", StringComparison.Ordinal)) + 1;
				var at = lines[i].IndexOf(item.Value, afterEqualSign, StringComparison.Ordinal);
				lines[i] = lines[i][..at] + luaValue + lines[i][(at + item.Value.Length)..];
			}
		SafeFile.Write(file, string.Join('\n', lines));
	}
}
