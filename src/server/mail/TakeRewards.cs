using Zt4Proto;

namespace Server;

/// <summary>Gives the player the rewards of one or all mails.</summary>
sealed class TakeRewards : Handler<GetAttachmentMsg>
{
	protected override void Handle(Session session, GetAttachmentMsg request)
	{
		var player = session.Player;
		List<Gift> gifts = [];
		var answer = new GetAttachmentMsg { Succeeded = true, Id = { request.Id } };
		foreach (var mail in Mailbox.Find(player, request.Id))
		{
			// Also mark mails without rewards as read, because the client does the same.
			mail.Readed = true;
			if (mail is { Geted: false, Attachment: not null })
				answer.Attachments.Add(World.Mailbox.Take(player, mail, gifts));
		}
		World.Gifts.EnsureSeen(session, gifts);
		session.Send(answer);
	}
}
