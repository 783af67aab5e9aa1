/*
 * Keeps a local copy of the mails, keyed by id, updates it from server messages, and dispatches
 * MsgNewEmail after each handled message so that listeners can refresh.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's mails.</summary>
public sealed class EmailManager : Singleton<EmailManager>, IGameMessageReceiver
{
	readonly Dictionary<uint, Email> mails = [];

	public int UnreadCount => mails.Values.Count(m => !m.Readed);

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case AllEmailDataMsg all:
				mails.Clear();
				foreach (var mail in all.Emails)
					mails[mail.Id] = mail;
				break;
			case NewEmailMsg { Email: { } mail }: mails[mail.Id] = mail; break;
			case ReadEmailMsg { Succeeded: true } read when mails.TryGetValue(read.Id, out var mail): mail.Readed = true; break;
			case DeleteEmailMsg { Succeeded: true } deleted:
				foreach (var id in deleted.Id)
					mails.Remove(id);
				break;
			// Failed read or delete replies, and read replies for an unknown id, also end here,
			// without a dispatch.
			default: return;
		}
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgNewEmail));
	}
}
