using Zt4Proto;

namespace Server;

/// <summary>A step of an invitation to a friendly match.</summary>
sealed class InviteFight : Handler<InviteFightMsg>
{
	/// <summary>Each one shows on many screens, and those to a club cost nothing.</summary>
	Paced<uint> posts = null!;

	protected override void Start() => posts = new(World, new(AtOnce: 5, Seconds: 5));

	protected override void Handle(Session session, InviteFightMsg step)
	{
		switch (step.InviteFightGameState?.FightPhase ?? InviteFightPhase.Invite)
		{
			case InviteFightPhase.Invite when posts.Allows(session.PlayerId):
				World.Invites.Post(session, step);
				break;
			case InviteFightPhase.RequestFight:
				World.Invites.Request(session, step.MessageId);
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
