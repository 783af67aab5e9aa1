using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Something that a member asks of his own club. Without a club it is dropped.</summary>
abstract class ClubHandler<T> : Handler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Session session, T ask)
	{
		if (World.Clubs.Of(session.Player) is { } club)
			Handle(session, club, Clubs.Job(club, session.PlayerId), ask);
	}

	protected abstract void Handle(Session session, Club club, ClubJobPos job, T ask);
}
