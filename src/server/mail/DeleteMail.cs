using Zt4Proto;

namespace Server;

sealed class DeleteMail : Handler<DeleteEmailMsg>
{
	protected override void Handle(Session session, DeleteEmailMsg request)
	{
		World.Mailbox.Delete(session.Player, request.Id);

		// Also confirm mails that are already deleted. Otherwise, the client would repeat the request again and again.
		session.Send(new DeleteEmailMsg { Succeeded = true, Id = { request.Id } });
	}
}
