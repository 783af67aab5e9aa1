using Zt4Proto;

namespace Server;

/// <summary>Forwards the reply to a <see cref="Ping"/>.</summary>
sealed class Pong() : MatchCommand<TwoPlayerPong>(CommandSender.Both, new(Burst: 3, Interval: 1));
