using Zt4Proto;

namespace Server;

/// <summary>Sends the player their own player card, which shows the public part of their profile.</summary>
sealed class GetOwnCard : Handler<MyDetailedInfo>
{
	protected override void Handle(Session session, MyDetailedInfo request)
	{
		var player = session.Player;
		session.Send(new MyDetailedInfo
		{
			UserId = player.Id,
			Nickname = player.Nickname,
			CurrentFans = (int)player.Fans,
			CoinCount = (int)player.Coins,
			LeagueLv = (uint)Math.Max(1, player.League.Level),
			Nation = player.Nation,
			HeadIcon = player.HeadIcon,
			KickData = PlayerCards.MatchHistory(player),
			ClubData = World.PlayerCards.Club(player),
			HistoryIntegral = player.League.Trophies,
		});
	}
}
