using Zt4Proto;

namespace Server;

/// <summary>Tells the client how many more challenges to friendly matches the player can post in the world chat.</summary>
sealed class RefillInvites : Handler<ResetPlayerInviteFightInfo>
{
	protected override void Handle(Session session, ResetPlayerInviteFightInfo request)
	{
		// Also update the profile, because the client reads the number of challenges from there.
		World.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		var state = World.Invites.Allowance(session.Player);
		session.Send(new ResetPlayerInviteFightInfo { RemainTimes = state.RemainTimes, TimeToRefresh = state.TimeToRefresh });
	}
}
