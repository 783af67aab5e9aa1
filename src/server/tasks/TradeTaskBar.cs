using Zt4Proto;

namespace Server;

/// <summary>A full task bar becomes a turn of the wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward request)
	{
		var player = session.Player;
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = World.Tasks.TradeBar(player) ? player.ExtraTurns : -1 });
		// Who has left the page meanwhile has not seen the bar go down.
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
