using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the number of chips. The client requests it when the wheel opens after a full task bar, or if a spin wasn't answered.
/// </summary>
sealed class GetWheelTurns : Handler<LotteryGetFreeTimes>
{
	protected override void Handle(Session session, LotteryGetFreeTimes request) =>
		session.Send(new PlayerChipInfo { Count = session.Player.Chips, OtherFreeTimes = -1 });
}
