using Zt4Proto;

namespace Server;

/// <summary>Sends the number of available challenges when the client's countdown for new ones has ended.</summary>
sealed class RefillInvites : Handler<ResetPlayerInviteFightInfo>
{
	protected override void Handle(Session session, ResetPlayerInviteFightInfo request)
	{
		// The client checks the number in the profile before it posts a challenge, so update that as well.
		World.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		var state = World.Invites.Allowance(session.Player);
		session.Send(new ResetPlayerInviteFightInfo { RemainTimes = state.RemainTimes, TimeToRefresh = state.TimeToRefresh });
	}
}
