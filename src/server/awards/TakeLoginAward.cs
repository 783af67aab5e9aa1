using Zt4Proto;

namespace Server;

sealed class TakeLoginAward : Handler<GetReward>
{
	protected override void Handle(Session session, GetReward request)
	{
		var day = session.Player.Awards.LoginDay;
		var gifts = World.LoginAwards.Take(session.Player);
		session.Send(new GetReward
		{
			RewardList = { gifts.Select(g => new GlobalItem { GlobalId = g.Item, Count = (uint)Math.Max(0, g.Count) }) },
			Chest = { gifts.Where(g => g.IsChest).Select(g => g.Content) },
		});

		// Only send the login day if the login calendar has jumped back to an earlier day. Otherwise, the client counts the days itself.
		if (session.Player.Awards.LoginDay < day)
			World.Profiles.Push(session, PLAYER_DATA.PpDailyAward);
	}
}
