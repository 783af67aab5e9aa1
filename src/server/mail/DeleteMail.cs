using Zt4Proto;

namespace Server;

sealed class DeleteMail : Handler<DeleteEmailMsg>
{
	protected override void Handle(Session session, DeleteEmailMsg request)
	{
		World.Mailbox.Delete(session.Player, request.Id);

		// Also for mails that are gone already, or the game would ask for them for ever.
		session.Send(new DeleteEmailMsg { Succeeded = true, Id = { request.Id } });
	}
}
