using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the result of the weekly club match when the client's countdown ends. If the club match is still running on the server, the
/// response contains the remaining time.
/// </summary>
sealed class ClubMatchOver : Handler<ClubMatchSettledMsg>
{
	protected override void Handle(Session session, ClubMatchSettledMsg request)
	{
		if (session.Player.ClubResult != null)
			session.WhenInHub(() => World.ClubMatches.SendResult(session));
		else
			session.Send(World.Clubs.Rules.Message(World.ClubMatches.SecondsLeft));
	}
}
