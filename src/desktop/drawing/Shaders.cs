using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Loads the shaders from the "shaders" folder. Optional features are compiled as separate shaders, because branches in a shader are slow
/// with software rendering.
/// </summary>
sealed class Shaders
{
	public readonly Shader Scenery = Load("world.vs", "world.fs"), Lines = Load("world.vs", "world.fs", "LINES"),
		Unlit = Load("plain.vs", "plain.fs"), Shadow = Load("shadow.vs", "shadow.fs"), Blit = Load("blit.vs", "copy.fs"),
		Soften = Load("blit.vs", "soften.fs"), Blur = Load("blit.vs", "blur.fs"), WideBlur = Load("blit.vs", "blur.fs", "WIDE"),
		Crowd = Load("crowd.vs", "crowd.fs"), SmoothCrowd = Load("crowd.vs", "crowd.fs", "SMOOTH");

	readonly Shader[] figures = [Load("toon.vs", "toon.fs"), Load("toon.vs", "toon.fs", "FACE"), Load("toon.vs", "toon.fs", "SPECIAL"),
		Load("toon.vs", "toon.fs", "FACE", "SPECIAL")];

	public Shaders() => Lit = [.. figures, Scenery, Lines, Crowd, SmoothCrowd];

	/// <summary>The shaders that use the stadium's lighting.</summary>
	public Shader[] Lit { get; }

	public Shader Figure(bool isFace, bool hasEffect) => figures[(isFace ? 1 : 0) + (hasEffect ? 2 : 0)];

	static unsafe Shader Load(string vertexFile, string fragmentFile, params string[] defines)
	{
		static string Read(string name) => File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "shaders", name));
		var header = "#version 330\n" + string.Concat(defines.Select(static s => $"#define {s}\n")) + Read("light.glsl");
		var shader = LoadShaderFromMemory(header + Read(vertexFile), header + Read(fragmentFile));
		for (var layer = 1; layer < 4; layer++)
			shader.Locs[(int)ShaderLocationIndex.MapAlbedo + layer] = GetShaderLocation(shader, $"layer{layer}");
		return shader;
	}
}
