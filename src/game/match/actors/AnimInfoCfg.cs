using System.Text.Json;
using Engine;

namespace ZT4.Client;

/// <summary>The animation clip for a state of the player, and its duration in seconds.</summary>
public sealed record AnimInfoCfg(string stateName, string clipName, float length)
{
	const string Table = AnimationManager.ClipFolder + "/anim_info_cfgs";

	/// <summary>Loads the animation table of the players. Returns an empty dictionary if the table is missing.</summary>
	public static Dictionary<string, AnimInfoCfg> LoadAll()
	{
		Dictionary<string, AnimInfoCfg> infos = [];
		if (Assets.Load<string>(Table) is not { } text)
			return infos;
		var table = JsonDocument.Parse(text).RootElement;
		JsonElement states = table.GetProperty("states"), clips = table.GetProperty("clips"), lengths = table.GetProperty("lengths");
		for (var i = 0; i < states.GetArrayLength(); i++)
			infos[states[i].GetString()!] = new(states[i].GetString()!, clips[i].GetString()!, lengths[i].GetSingle());
		return infos;
	}
}
