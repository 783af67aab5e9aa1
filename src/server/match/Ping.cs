using Zt4Proto;

namespace Server;

/// <summary>Forwards a ping, with which one client measures the network delay to the other once per round.</summary>
sealed class Ping() : MatchCommand<TwoPlayerPing>(CommandSender.Both, new(Burst: 3, Interval: 1));
