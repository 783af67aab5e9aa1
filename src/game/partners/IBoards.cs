using Engine;

namespace ZT4.Client;

/// <summary>Provides ads for the boards around the pitch, and must run all callbacks on the main thread.</summary>
public interface IBoards
{
	void Start(bool consent);

	/// <summary>Called when the player enters a stadium.</summary>
	/// <param name="stadium">The stadium's number, starting at 1</param>
	void Enter(int stadium);

	/// <summary>Loads the image for an advertising board next to the pitch.</summary>
	/// <param name="board">The board's index, starting at 0</param>
	/// <param name="done">Receives an image of 1024 × 128 pixels, or null to show the stadium's own texture</param>
	void LoadImage(int board, Action<Texture?> done);
}
