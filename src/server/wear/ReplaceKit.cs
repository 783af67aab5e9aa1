using Zt4Proto;

namespace Server;

/// <summary>Changes the player's jersey or shorts.</summary>
sealed class ReplaceKit : Handler<ReplaceJersey>
{
	protected override void Handle(Session session, ReplaceJersey request)
	{
		var player = session.Player;
		var kits = World.Catalogues.Wear.Kits;
		if (!kits.TryGetValue(request.TargetId, out var data))
			return;

		var worn = World.Outfits.WornKits(player).FirstOrDefault(k => kits[k.JerseyId].Part == data.Part);
		if (player.Wardrobe.Kits.GetValueOrDefault(request.TargetId) is not { FragCount: -1 } target)
		{
			// The player doesn't own these clothes, but their client already shows them. Tell the client to change back.
			session.Send(new ReplaceJersey { SourceId = request.TargetId, TargetId = worn?.JerseyId ?? 0 });
			return;
		}

		if (worn != null)
			worn.Equiped = false;
		target.Equiped = true;
		World.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		session.Send(new ReplaceJersey { SourceId = worn?.JerseyId ?? 0, TargetId = request.TargetId, Succeeded = true });
	}
}
