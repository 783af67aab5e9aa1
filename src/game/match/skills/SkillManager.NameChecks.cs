/*
 * Scans each effect's expression while the effect table loads, and reports unknown tuning keys and
 * asset names; the effect is kept either way.
 */
using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

// Checks the names of sounds, effects and models in skill scripts, because a misspelt name would silently do nothing.
partial class SkillManager
{
	static readonly Dictionary<string, Func<string, bool>> nameChecks = new()
	{
		["soundName"] = IsNameOf<SoundID>,
		["particleName"] = IsNameOf<EffectID>,
		["stopEffectName"] = IsNameOf<EffectID>,
		["animationName"] = IsNameOf<AnimationId>,
		["BarriePrefabName"] = static name => Assets.Exists("SkillPrefabs/Obstacles/" + name),
		["throwItemName"] = static name => Assets.Exists("SkillPrefabs/ThrowItems/" + name),
		["UiEffectName"] = static name => Assets.Exists("SkillPrefabs/UIEffects/" + name),
	};

	/// <summary>
	/// Group 2 is filled only by a quoted literal: p["soundName"] = "Kick" yields both groups,
	/// while a read or p["soundName"] = x yields just the key.
	/// </summary>
	[GeneratedRegex("""p\["(\w+)"\](?:\s*=\s*"([^"]*)")?""")]
	private static partial Regex ValuePattern();

	/// <summary>
	/// Ignores case, and also accepts any number that fits the enum's underlying type, because
	/// TryParse does.
	/// </summary>
	static bool IsNameOf<T>(string name) where T : struct, Enum => Enum.TryParse<T>(name, true, out _);

	static void CheckNames(string expression)
	{
		foreach (Match value in ValuePattern().Matches(expression))
		{
			var (key, name) = (value.Groups[1].Value, value.Groups[2].Value);
			// An empty name, whether unmatched or assigned as "", skips the name check.
			if (!GameConfigurations.Instance.my_Parameters.ContainsKey(key))
				MissingAssets.Report($"no tuning value \"{key}\"");
			else if (name.Length > 0 && nameChecks.TryGetValue(key, out var isKnown) && !isKnown(name))
				MissingAssets.Report($"no {key} \"{name}\"");
		}
	}
}
