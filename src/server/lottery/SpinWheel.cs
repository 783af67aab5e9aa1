using Zt4Proto;

namespace Server;

sealed class SpinWheel : Handler<LoteryMsg>
{
	protected override void Handle(Session session, LoteryMsg request)
	{
		var player = session.Player;
		session.Send(World.Wheels.Spin(session,
			request.LoteryType == LoteryType.GemLotery ? LoteryType.GemLotery : LoteryType.OridinaryLotery, request.NotConsumeTimes));

		// When the player uses a free spin from their tasks, the client assumes that it was the last one. If the player has more, send the
		// correct number. Otherwise, send -1, which the client ignores.
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = player.ExtraTurns > 0 ? player.ExtraTurns : -1 });
	}
}
