namespace Desktop;

/// <summary>What a part of the scenery is, told by its material: this decides when it is drawn.</summary>
[Flags]
enum Kind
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

static class Kinds
{
	public static Kind Of(Engine.MeshPart part) => part.Material switch
	{
		"ground" => Kind.Ground,
		"track" => Kind.Track,
		"lines" => Kind.Lines,
		"frame" => Kind.Frame,
		"net" => Kind.Net,
		"wire" => Kind.Wire,
		"flag" => Kind.Flag,
		_ => Kind.Solid,
	};
}
