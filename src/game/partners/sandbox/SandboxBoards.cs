/*
 * Tells the sandbox which stadium is entered, and fetches a picture for a board on request.
 * LoadImage builds the texture's path from the number in the response, so 4 loads strip-4; a
 * failed or refused request gives null.
 */
using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Shows test images on the boards around the pitch.</summary>
sealed class SandboxBoards : IBoards
{
	const string ServiceName = "boards";

	public void Start(bool consent) => SandboxClient.Request(ServiceName, "start", null, ("consent", consent.ToString()));

	public void Enter(int stadium) =>
		SandboxClient.Request(ServiceName, "enter", null, ("stadium", stadium.ToString(CultureInfo.InvariantCulture)));

	public void LoadImage(int board, Action<Texture?> done) =>
		SandboxClient.Request(ServiceName, "picture",
			response => done(response is { } answer
				? ResourceManager.Instance.Load<Texture>($"UI/ads/strip-{answer.GetProperty("picture").GetInt32()}")
				: null),
			("board", board.ToString(CultureInfo.InvariantCulture)));
}
