using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the client the player's clothes and equipment. If the client's list of all existing items is outdated, sends the new list first.
/// </summary>
sealed class GetWardrobe : Handler<RequestEquipConfig>
{
	protected override void Handle(Session session, RequestEquipConfig request)
	{
		var wear = World.Catalogues.Wear;
		session.Send(new RequestEquipConfig { Version = wear.Version });
		if (request.Force || request.Version != wear.Version)
			foreach (var frame in wear.Frames)
				session.Send(frame);

		var hasNumberExpired = World.Expiry.TakeOffExpired(session, quietly: true);
		var wardrobe = session.Player.Wardrobe;
		session.Send(new AllEquipDataMsg
		{
			OwnedEquips = { wardrobe.Equips.Values },
			OwnedBaseAppearance = { wardrobe.Looks.Select(l => new OwnedBaseAppearance { AppearanceId = l.Key, FragCount = l.Value }) },
			UsingBaseAppearance = wardrobe.Face,
		});
		session.Send(new CostumeRecords { Costumes = { wardrobe.Parts.Values } });
		session.Send(new EquipedCostume { PartIds = { wardrobe.WornParts } });
		session.Send(new JerseyRecordsMsg { Jerseys = { wardrobe.Kits.Values } });
		session.Send(new JerseyNumberRecordsMsg { JerseyNumbers = { wardrobe.Numbers.Values } });
		if (hasNumberExpired)
			session.Send(new RefreshExpiredNumberMsg());
	}
}
