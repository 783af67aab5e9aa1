/*
 * Opens the due fan letter and sends its gifts, or an empty list if FanLetters refuses.
 */
using Zt4Proto;

namespace Server;

sealed class OpenLetter : Handler<GetAttachedGift>
{
	protected override void Handle(Session session, GetAttachedGift request)
	{
		var gifts = World.FanLetters.Open(session);
		session.Send(new GetAttachedGift
		{
			AttachAwardDatas =
			{
				gifts.Select(g => new AttachAwardData
				{
					AttachAwardid = g.Item,
					AttachAwardNum = (uint)Math.Max(0, g.Count),
					Chest = g.IsChest ? g.Content : null,
				}),
			},
		});
		// Opening changes both letter numbers, and may already have made the next letter due.
		World.Profiles.Push(session, PLAYER_DATA.PpLastCartasLevelid, PLAYER_DATA.PpCurrentCartasLevelid);
	}
}
