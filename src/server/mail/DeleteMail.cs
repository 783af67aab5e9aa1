using Zt4Proto;

namespace Server;

sealed class DeleteMail : Handler<DeleteEmailMsg>
{
	protected override void Handle(Session session, DeleteEmailMsg request)
	{
		World.Mailbox.Delete(session.Player, request.Id);

		// Confirm mails that no longer exist, too. Otherwise the client tries to delete them again and again.
		session.Send(new DeleteEmailMsg { Succeeded = true, Id = { request.Id } });
	}
}
