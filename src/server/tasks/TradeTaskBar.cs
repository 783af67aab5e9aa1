using Zt4Proto;

namespace Server;

/// <summary>A full task bar becomes a turn of the wheel.</summary>
sealed class TradeTaskBar : Handler<ZhuanPanReward>
{
	protected override void Handle(Session session, ZhuanPanReward ask) => session.Send(new PlayerChipInfo
	{
		Count = session.Player.Chips,
		OtherFreeTimes = World.Tasks.TradeBar(session.Player) ? 1 : -1,
	});
}
