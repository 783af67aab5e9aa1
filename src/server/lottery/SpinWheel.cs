using Zt4Proto;

namespace Server;

sealed class SpinWheel : Handler<LoteryMsg>
{
	protected override void Handle(Session session, LoteryMsg request)
	{
		var player = session.Player;
		session.Send(World.Wheels.Spin(session, request.LoteryType == LoteryType.GemLotery ? LoteryType.GemLotery : LoteryType.OridinaryLotery, request.NotConsumeTimes));

		// If the player has no free spins left, send -1, so that the client keeps its own number of free spins. The client already updated this
		// number when the wheel started to spin.
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = player.ExtraTurns > 0 ? player.ExtraTurns : -1 });
	}
}
