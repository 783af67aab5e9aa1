using Zt4Proto;

namespace Server;

/// <summary>The game's countdown to new invitations has ended; they come when ours has.</summary>
sealed class RefillInvites : Handler<ResetPlayerInviteFightInfo>
{
	protected override void Handle(Session session, ResetPlayerInviteFightInfo request)
	{
		// The profile counts them too, and the game asks that count before it posts one.
		World.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		var state = World.Invites.Allowance(session.Player);
		session.Send(new ResetPlayerInviteFightInfo { RemainTimes = state.RemainTimes, TimeToRefresh = state.TimeToRefresh });
	}
}
