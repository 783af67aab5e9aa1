using Zt4Proto;

namespace Server;

/// <summary>Measures the way between both players, once a round.</summary>
sealed class Ping() : MatchCommand<TwoPlayerPing>(CommandSender.Both, new(Burst: 3, Interval: 1));
