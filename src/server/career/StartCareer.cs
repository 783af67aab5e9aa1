using Zt4Proto;

namespace Server;

/// <summary>Notes that the player has opened the career (single-player mode).</summary>
sealed class StartCareer : Handler<PveStartGameMsg>
{
	protected override void Handle(Session session, PveStartGameMsg message)
	{
		session.LeaveHub();
		World.Matches.InCareer.Add(session.PlayerId);
	}
}
