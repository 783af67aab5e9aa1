/*
 * Answers with the number of video refills left after AddForVideo has tried to use one.
 */
using Zt4Proto;

namespace Server;

sealed class GetInvitationsForVideo : Handler<AdsAddInviteFightTime>
{
	protected override void Handle(Session session, AdsAddInviteFightTime request) =>
		session.Send(new AdsAddInviteFightTime { CurrentTimes = World.Invites.AddForVideo(session) });
}
