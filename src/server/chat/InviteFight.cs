using Zt4Proto;

namespace Server;

/// <summary>Handles requests to post, accept, confirm or cancel a challenge to a friendly match.</summary>
sealed class InviteFight : Handler<InviteFightMsg>
{
	/// <summary>Limits how often a player can post challenges to friendly matches.</summary>
	RateLimiter<uint> postLimiter = null!;

	protected override void Start() => postLimiter = new(World, new(Burst: 5, Interval: 5));

	protected override void Handle(Session session, InviteFightMsg request)
	{
		switch (request.InviteFightGameState?.FightPhase ?? InviteFightPhase.Invite)
		{
			case InviteFightPhase.Invite when postLimiter.TryAcquire(session.PlayerId):
				World.Invites.Post(session, request);
				break;
			case InviteFightPhase.RequestFight:
				World.Invites.Accept(session, request.MessageId);
				break;
			case InviteFightPhase.InviterConfirmed:
				World.Invites.Confirm(session, request.MessageId, agrees: true);
				break;
			case InviteFightPhase.InviterGiveUp:
				World.Invites.Confirm(session, request.MessageId, agrees: false);
				break;
		}
	}
}
