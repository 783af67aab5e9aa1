using Raylib_cs;

namespace Desktop;

/// <summary>A mesh part on the graphics card.</summary>
sealed class Piece
{
	public Mesh Mesh;
	public int Version;
	public Kind Kind;
}
