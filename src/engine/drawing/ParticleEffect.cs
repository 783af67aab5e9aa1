using System.Text.Json;

namespace Engine;

/// <summary>What an effect file says: how long it lasts and what it gives off.</summary>
sealed class ParticleEffect
{
	static readonly JsonSerializerOptions AnyCase = new() { PropertyNameCaseInsensitive = true };

	public bool Loop { get; set; }

	public float Length { get; set; }

	public Emitter[] Emitters { get; set; } = [];

	/// <summary>Null for a file that holds something else.</summary>
	public static ParticleEffect? Read(string json)
	{
		if (!json.Contains("\"emitters\""))
			return null;
		var effect = JsonSerializer.Deserialize<ParticleEffect>(json, AnyCase)!;
		foreach (var emitter in effect.Emitters)
			emitter.Prepare();
		return effect;
	}
}
