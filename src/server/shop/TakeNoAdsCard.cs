using Zt4Proto;

namespace Server;

/// <summary>Gives players who have bought something with real money the card that removes ads.</summary>
sealed class TakeNoAdsCard : Handler<RemoveAdsReward>
{
	List<Grant> rewards = [];

	protected override void Start() => rewards = World.Settings.Grants("RemoveAdsReward", "rewards");

	protected override void Handle(Session session, RemoveAdsReward request)
	{
		var player = session.Player;
		if (player.Shop is { HasPaid: true, NoAds: false })
		{
			player.Shop.NoAds = true;
			World.Gifts.Give(player, rewards, "no ads card");
		}
		session.Send(new RemoveAdsReward { Playerid = player.Id, Removeadscard = player.Shop.NoAds });
	}
}
