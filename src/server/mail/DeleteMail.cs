using Zt4Proto;

namespace Server;

sealed class DeleteMail : Handler<DeleteEmailMsg>
{
	protected override void Handle(Session session, DeleteEmailMsg request)
	{
		World.Mailbox.Delete(session.Player, request.Id);

		// Also confirm the deletion of mails that no longer exist. Otherwise, the client would repeat its request again and again.
		session.Send(new DeleteEmailMsg { Succeeded = true, Id = { request.Id } });
	}
}
