using System.Text.Json;

namespace Engine;

/// <summary>A particle effect, as stored in a JSON file.</summary>
sealed class ParticleEffect
{
	static readonly JsonSerializerOptions caseInsensitive = new() { PropertyNameCaseInsensitive = true };

	public bool Loop { get; set; }

	public float Length { get; set; }

	public Emitter[] Emitters { get; set; } = [];

	/// <summary>Parses the JSON text of an effect file. Returns null if the text doesn't describe a particle effect.</summary>
	public static ParticleEffect? Read(string json)
	{
		if (!json.Contains("\"emitters\""))
			return null;
		var effect = JsonSerializer.Deserialize<ParticleEffect>(json, caseInsensitive)!;
		foreach (var emitter in effect.Emitters)
			emitter.Prepare();
		return effect;
	}
}
