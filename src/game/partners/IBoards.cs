using Engine;

namespace ZT4.Client;

/// <summary>Rents the boards round the pitch. All answers come on the main thread.</summary>
public interface IBoards
{
	void Start(bool consent);

	/// <param name="stadium">1 for the first</param>
	void Enter(int stadium);

	/// <param name="board">0 for the first</param>
	/// <param name="done">gets a picture of 1024 x 128, or null for the stadium's own words</param>
	void Picture(int board, Action<Texture?> done);
}
