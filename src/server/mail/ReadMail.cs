using Zt4Proto;

namespace Server;

sealed class ReadMail : Handler<ReadEmailMsg>
{
	protected override void Handle(Session session, ReadEmailMsg ask)
	{
		var mails = Mailbox.Find(session.Player, [ask.Id]);
		foreach (var mail in mails)
			mail.Readed = true;
		session.Send(new ReadEmailMsg { Id = ask.Id, Succeeded = mails.Length > 0 });
	}
}
