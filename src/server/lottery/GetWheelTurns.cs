using Zt4Proto;

namespace Server;

/// <summary>The wheel opens from a full task bar, or a turn got no answer: only the chips are told.</summary>
sealed class GetWheelTurns : Handler<LotteryGetFreeTimes>
{
	protected override void Handle(Session session, LotteryGetFreeTimes request) =>
		session.Send(new PlayerChipInfo { Count = session.Player.Chips, OtherFreeTimes = -1 });
}
