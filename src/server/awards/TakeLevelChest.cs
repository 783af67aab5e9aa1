/*
 * Claims the level chest and answers with reward id 0 and no content if refused.
 */
using Zt4Proto;

namespace Server;

sealed class TakeLevelChest : Handler<RequestPlayerLvUpReward>
{
	protected override void Handle(Session session, RequestPlayerLvUpReward request)
	{
		var gift = World.LevelChests.Take(session);
		session.Send(new RequestPlayerLvUpReward { RewardId = gift?.Item ?? 0, Content = gift?.Content });
	}
}
