using Zt4Proto;

namespace Server;

/// <summary>Forwards a ping to the opponent. The clients use it to measure the network delay.</summary>
sealed class Ping() : MatchCommand<TwoPlayerPing>(CommandSender.Both, new(Burst: 3, Interval: 1));
