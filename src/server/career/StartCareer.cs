using Zt4Proto;

namespace Server;

/// <summary>Records that the player is in the career (single-player mode), so that strangers can't invite them to a match.</summary>
sealed class StartCareer : Handler<PveStartGameMsg>
{
	protected override void Handle(Session session, PveStartGameMsg message)
	{
		session.LeaveHub();
		World.Matches.InCareer.Add(session.PlayerId);
	}
}
