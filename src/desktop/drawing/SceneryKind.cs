namespace Desktop;

/// <summary>The type of a stadium part, which determines when and how the part is drawn.</summary>
[Flags]
enum SceneryKind
{
	Ground = 1,
	Track = 2,
	Lines = 4,
	Frame = 8,
	Net = 16,
	Wire = 32,
	Flag = 64,
	Solid = 128,
}

static class SceneryKinds
{
	public static SceneryKind Of(Engine.MeshPart part) => part.Material switch
	{
		"ground" => SceneryKind.Ground,
		"track" => SceneryKind.Track,
		"lines" => SceneryKind.Lines,
		"frame" => SceneryKind.Frame,
		"net" => SceneryKind.Net,
		"wire" => SceneryKind.Wire,
		"flag" => SceneryKind.Flag,
		_ => SceneryKind.Solid,
	};
}
