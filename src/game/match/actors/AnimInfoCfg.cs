using System.Text.Json;
using Engine;

namespace ZT4.Client;

/// <summary>Which clip shows a state of the players, and how many seconds it lasts.</summary>
public sealed record AnimInfoCfg(string stateName, string clipName, float length)
{
	const string Table = AnimationManager.ClipFolder + "/anim_info_cfgs";

	/// <summary>The players' table by state; empty when it is missing.</summary>
	public static Dictionary<string, AnimInfoCfg> LoadAll()
	{
		Dictionary<string, AnimInfoCfg> all = [];
		if (Assets.Load<string>(Table) is not { } text)
			return all;
		var table = JsonDocument.Parse(text).RootElement;
		JsonElement states = table.GetProperty("states"), clips = table.GetProperty("clips"), lengths = table.GetProperty("lengths");
		for (var i = 0; i < states.GetArrayLength(); i++)
			all[states[i].GetString()!] = new(states[i].GetString()!, clips[i].GetString()!, lengths[i].GetSingle());
		return all;
	}
}
