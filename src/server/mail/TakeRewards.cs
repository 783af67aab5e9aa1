using Zt4Proto;

namespace Server;

/// <summary>Gives what is attached to one mail or to all of them.</summary>
sealed class TakeRewards : Handler<GetAttachmentMsg>
{
	protected override void Handle(Session session, GetAttachmentMsg request)
	{
		var player = session.Player;
		var answer = new GetAttachmentMsg { Succeeded = true, Id = { request.Id } };
		foreach (var mail in Mailbox.Find(player, request.Id))
		{
			// The game shows all of them as read, those without rewards too.
			mail.Readed = true;
			if (mail is { Geted: false, Attachment: not null })
				answer.Attachments.Add(World.Mailbox.Take(player, mail));
		}
		session.Send(answer);
	}
}
