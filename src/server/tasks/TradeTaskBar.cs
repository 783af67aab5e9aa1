using Zt4Proto;

namespace Server;

/// <summary>Exchanges a full progress bar of the player's tasks for a free spin of the lucky wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward request)
	{
		var player = session.Player;
		var hasTurn = World.Tasks.TradePointsForTurn(player);
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = hasTurn ? player.ExtraTurns : -1 });
		// Also send the player's current task progress. If the exchange was refused, the client must correct its progress bar.
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
