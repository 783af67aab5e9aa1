/*
 * Marks one mail as read. If the player has no mail with this id, Succeeded is false.
 */
using Zt4Proto;

namespace Server;

sealed class ReadMail : Handler<ReadEmailMsg>
{
	protected override void Handle(Session session, ReadEmailMsg request)
	{
		var mails = Mailbox.Find(session.Player, [request.Id]);
		foreach (var mail in mails)
			mail.Readed = true;
		session.Send(new ReadEmailMsg { Id = request.Id, Succeeded = mails.Length > 0 });
	}
}
