using Zt4Proto;

namespace Server;

sealed class GetInvitationsForVideo : Handler<AdsAddInviteFightTime>
{
	protected override void Handle(Session session, AdsAddInviteFightTime ask) =>
		session.Send(new AdsAddInviteFightTime { CurrentTimes = World.Invites.AddForVideo(session) });
}
