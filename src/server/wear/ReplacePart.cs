/*
 * Checks the request, removes each worn part that conflicts with the requested one, and then adds
 * that part unless it is being taken off. The answer collects these changes along the way and is
 * sent last, after the expiry check and the profile update.
 */
using Zt4Proto;

namespace Server;

/// <summary>Lets the player put on or take off a costume part.</summary>
sealed class ReplacePart : Handler<ReplaceCostume>
{
	protected override void Handle(Session session, ReplaceCostume request)
	{
		var wardrobe = session.Player.Wardrobe;
		var parts = World.Catalogues.Wear.Parts;
		// Taking off requires that the part is worn, and putting on that it isn't. Only putting on
		// requires an owned, valid part.
		if (!parts.TryGetValue(request.ToId, out var part) || request.Unequip != wardrobe.WornParts.Contains(request.ToId)
			|| !request.Unequip && !(wardrobe.Parts.TryGetValue(request.ToId, out var owned) && World.Expiry.IsValid(owned)))
		{
			session.Send(new ReplaceCostume { ToId = request.ToId, Unequip = request.Unequip });
			return;
		}

		var answer = new ReplaceCostume { ToId = request.ToId, Unequip = request.Unequip, Succeeded = true };
		// The copy is needed because the loop removes entries from WornParts.
		foreach (var worn in wardrobe.WornParts.Where(w => w == request.ToId || AreExclusive(part, parts[w])).ToArray())
		{
			wardrobe.WornParts.Remove(worn);
			// ReplacedId names only a part from the same slot. Other slots that become empty are
			// listed in Changes without a PartId.
			if (request.Unequip || parts[worn].Part != part.Part)
				answer.Changes.Add(new ReplaceCostumeChange { Part = parts[worn].Part });
			else
				answer.ReplacedId = worn;
		}
		if (!request.Unequip)
		{
			wardrobe.WornParts.Add(request.ToId);
			answer.Changes.Add(new ReplaceCostumeChange { Part = part.Part, PartId = request.ToId });
		}

		World.Expiry.TakeOffExpired(session);
		World.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpAttributes);
		session.Send(answer);
	}

	bool AreExclusive(CostumePart one, CostumePart other) => one.Part == other.Part || Covers(one, other.Part) || Covers(other, one.Part);

	bool Covers(CostumePart suit, Part part) => suit.SubParts.Any(p => World.Catalogues.Wear.Parts[p].Part == part);
}
