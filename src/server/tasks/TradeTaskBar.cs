using Zt4Proto;

namespace Server;

/// <summary>Exchanges a full task bar for a free spin of the lucky wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward request)
	{
		var player = session.Player;
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = World.Tasks.TradeBar(player) ? player.ExtraTurns : -1 });
		// If the player has already closed the task page, the client still shows a full task bar. Send the current tasks.
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
