using System.Text;

namespace Tests;

/// <summary>Uses the web page of the sandbox, which simulates the external services.</summary>
static class SandboxPage
{
	/// <summary>Selects how a simulated service answers the next request.</summary>
	public static void SetPartnerAnswer(this GameUnderTest game, string partner, string answer) =>
		LoadPage(game, $"answer?partner={partner}&next={answer}");

	/// <summary>Returns the whole page, which lists all requests to the simulated services.</summary>
	public static string ReadPartnerPage(this GameUnderTest game) => LoadPage(game, "");

	static string LoadPage(GameUnderTest game, string path)
	{
		using var page = game.Network.Connect("127.0.0.1", game.Server.ContentPort);
		page.Write(Encoding.ASCII.GetBytes($"GET /sandbox/{path} HTTP/1.0\r\n\r\n"));
		game.Frame();
		var text = new StringBuilder();
		var buffer = new byte[0x10000];
		while (page.Read(buffer) is > 0 and var count)
			text.Append(Encoding.UTF8.GetString(buffer, 0, count));
		return text.ToString();
	}
}
