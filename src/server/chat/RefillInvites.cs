using Zt4Proto;

namespace Server;

/// <summary>
/// Sends how many challenges the player can post. The client asks for this when its countdown to new challenges has ended.
/// </summary>
sealed class RefillInvites : Handler<ResetPlayerInviteFightInfo>
{
	protected override void Handle(Session session, ResetPlayerInviteFightInfo request)
	{
		// The client reads this number from the profile before it posts a challenge, so update the profile as well.
		World.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		var state = World.Invites.Allowance(session.Player);
		session.Send(new ResetPlayerInviteFightInfo { RemainTimes = state.RemainTimes, TimeToRefresh = state.TimeToRefresh });
	}
}
