using System.Text;

namespace Tests;

/// <summary>What people do on the sandbox's page.</summary>
static class SandboxHand
{
	/// <summary>Chooses how a partner answers next.</summary>
	public static void PartnerAnswers(this GameUnderTest game, string partner, string next)
	{
		using var page = game.Network.Connect("127.0.0.1", game.Server.ContentPort);
		page.Write(Encoding.ASCII.GetBytes($"GET /sandbox/answer?partner={partner}&next={next} HTTP/1.0\r\n\r\n"));
		game.Frame();
	}
}
