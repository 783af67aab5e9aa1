using Zt4Proto;

namespace Server;

sealed class DeleteMail : Handler<DeleteEmailMsg>
{
	protected override void Handle(Session session, DeleteEmailMsg ask)
	{
		World.Mailbox.Delete(session.Player, ask.Id);

		// Also for mails that are gone already, or the game would ask for them for ever.
		session.Send(new DeleteEmailMsg { Succeeded = true, Id = { ask.Id } });
	}
}
