using Zt4Proto;

namespace Server;

/// <summary>The player leaves the hub for a career game; its energy is asked for by a message of its own.</summary>
sealed class StartCareer : Handler<PveStartGameMsg>
{
	protected override void Handle(Session session, PveStartGameMsg message)
	{
		session.LeaveHub();
		World.Matches.InCareer.Add(session.PlayerId);
	}
}
