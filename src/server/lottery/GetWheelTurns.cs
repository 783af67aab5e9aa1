using Zt4Proto;

namespace Server;

/// <summary>Sends how many chips the player has for the lucky wheel.</summary>
sealed class GetWheelTurns : Handler<LotteryGetFreeTimes>
{
	protected override void Handle(Session session, LotteryGetFreeTimes request) =>
		session.Send(new PlayerChipInfo { Count = session.Player.Chips, OtherFreeTimes = -1 });
}
