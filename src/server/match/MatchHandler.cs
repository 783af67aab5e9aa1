using Google.Protobuf;

namespace Server;

/// <summary>Base class for handlers of messages about the player's current match.</summary>
abstract class MatchHandler<T> : Handler<T> where T : class, IMessage<T>, new()
{
	public override bool IsFrequent => true;

	protected sealed override void Handle(Session session, T message)
	{
		if (World.Matches.Of(session.PlayerId) is { } match)
			match.Run(() => Handle(match, match.Side(session.PlayerId), message));
	}

	protected abstract void Handle(Match match, Side side, T message);
}
