using Zt4Proto;

namespace Server;

/// <summary>Exchanges a full task bar for a free spin of the lucky wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward request)
	{
		var player = session.Player;
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = World.Tasks.TradeBar(player) ? player.ExtraTurns : -1 });
		// Send the current tasks, because the client may still show a full task bar.
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
