using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Something that a member asks of his own club. Without a club it is dropped.</summary>
abstract class ClubHandler<T> : Handler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Session session, T request)
	{
		if (World.Clubs.Of(session.Player) is { } club)
			Handle(session, club, Clubs.Job(club, session.PlayerId), request);
	}

	protected abstract void Handle(Session session, Club club, ClubJobPos job, T request);
}
