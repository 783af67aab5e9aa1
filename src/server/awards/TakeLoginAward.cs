using Zt4Proto;

namespace Server;

sealed class TakeLoginAward : Handler<GetReward>
{
	protected override void Handle(Session session, GetReward request)
	{
		var day = session.Player.Awards.LoginDay;
		var gifts = World.LoginAwards.Take(session);
		session.Send(new GetReward
		{
			RewardList = { gifts.Select(g => new GlobalItem { GlobalId = g.Item, Count = (uint)Math.Max(0, g.Count) }) },
			Chest = { gifts.Where(g => g.IsChest).Select(g => g.Content) },
		});

		// The client counts the login days itself, but doesn't notice when the login calendar jumps back to an earlier day. In this case,
		// send it the new day.
		if (session.Player.Awards.LoginDay < day)
			World.Profiles.Push(session, PLAYER_DATA.PpDailyAward);
	}
}
