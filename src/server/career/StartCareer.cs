using Zt4Proto;

namespace Server;

/// <summary>
/// Notes that the player has left the hub for the career (single-player mode). The energy is spent by <see cref="SpendCareerEnergy"/>.
/// </summary>
sealed class StartCareer : Handler<PveStartGameMsg>
{
	protected override void Handle(Session session, PveStartGameMsg message)
	{
		session.LeaveHub();
		World.Matches.InCareer.Add(session.PlayerId);
	}
}
