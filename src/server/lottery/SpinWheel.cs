using Zt4Proto;

namespace Server;

sealed class SpinWheel : Handler<LoteryMsg>
{
	protected override void Handle(Session session, LoteryMsg request)
	{
		var player = session.Player;
		session.Send(World.Wheels.Spin(session, request.LoteryType == LoteryType.GemLotery ? LoteryType.GemLotery : LoteryType.OridinaryLotery, request.NotConsumeTimes));

		// Send -1 if no free spins are left. The client ignores this value, because it subtracts used free spins itself.
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = player.ExtraTurns > 0 ? player.ExtraTurns : -1 });
	}
}
