/*
 * Finds each p["key"] in a skill expression by regex, then reports keys without a tuning value and
 * assigned names that the key's check rejects.
 */
using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

// Checks the names of sounds, effects and models in skill scripts, because a misspelt name would silently do nothing.
partial class SkillManager
{
	static readonly Dictionary<string, Func<string, bool>> nameChecks = new()
	{
		["soundName"] = IsOne<SoundID>,
		["particleName"] = IsOne<EffectID>,
		["stopEffectName"] = IsOne<EffectID>,
		["animationName"] = IsOne<AnimationId>,
		["BarriePrefabName"] = static name => Assets.Exists("SkillPrefabs/Obstacles/" + name),
		["throwItemName"] = static name => Assets.Exists("SkillPrefabs/ThrowItems/" + name),
		["UiEffectName"] = static name => Assets.Exists("SkillPrefabs/UIEffects/" + name),
	};

	/// <summary>
	/// Group 2 stays empty unless a quoted string is assigned directly: p["soundName"] = "Kick"
	/// yields soundName and Kick, but p["soundName"] == "Kick" yields only the key.
	/// </summary>
	[GeneratedRegex("""p\["(\w+)"\](?:\s*=\s*"([^"]*)")?""")]
	private static partial Regex Values();

	static bool IsOne<T>(string name) where T : struct, Enum => Enum.TryParse<T>(name, true, out _);

	static void CheckNames(string expression)
	{
		foreach (Match value in Values().Matches(expression))
		{
			var (key, word) = (value.Groups[1].Value, value.Groups[2].Value);
			// The tuning values must be loaded before this runs, or every key is reported. Words
			// whose key has no entry in nameChecks pass unchecked.
			if (!GameConfigurations.Instance.my_Parameters.ContainsKey(key))
				Missing.Report($"no tuning value \"{key}\"");
			else if (word.Length > 0 && nameChecks.TryGetValue(key, out var isKnown) && !isKnown(word))
				Missing.Report($"no {key} \"{word}\"");
		}
	}
}
