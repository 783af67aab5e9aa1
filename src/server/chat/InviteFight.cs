using Zt4Proto;

namespace Server;

/// <summary>Handles requests to post, accept, confirm or cancel a challenge to a friendly match.</summary>
sealed class InviteFight : Handler<InviteFightMsg>
{
	/// <summary>Limits how often a player can post challenges to friendly matches.</summary>
	RateLimiter<uint> posts = null!;

	protected override void Start() => posts = new(World, new(Burst: 5, Interval: 5));

	protected override void Handle(Session session, InviteFightMsg step)
	{
		switch (step.InviteFightGameState?.FightPhase ?? InviteFightPhase.Invite)
		{
			case InviteFightPhase.Invite when posts.TryAcquire(session.PlayerId):
				World.Invites.Post(session, step);
				break;
			case InviteFightPhase.RequestFight:
				World.Invites.Accept(session, step.MessageId);
				break;
			case InviteFightPhase.InviterConfirmed:
				World.Invites.Confirm(session, step.MessageId, agrees: true);
				break;
			case InviteFightPhase.InviterGiveUp:
				World.Invites.Confirm(session, step.MessageId, agrees: false);
				break;
		}
	}
}
