using Zt4Proto;

namespace Server;

/// <summary>Exchanges a full task bar for a free spin of the wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward request)
	{
		var player = session.Player;
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = World.Tasks.TradeBar(player) ? player.ExtraTurns : -1 });
		// If the player has left the page, their client hasn't emptied the task bar yet.
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
