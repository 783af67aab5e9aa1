using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Base class for requests that concern the player's own club. Requests of players without a club are ignored.</summary>
abstract class ClubHandler<T> : Handler<T> where T : class, IMessage<T>, new()
{
	protected sealed override void Handle(Session session, T request)
	{
		if (World.Clubs.Of(session.Player) is { } club)
			Handle(session, club, Clubs.Job(club, session.PlayerId), request);
	}

	protected abstract void Handle(Session session, Club club, ClubJobPos job, T request);
}
