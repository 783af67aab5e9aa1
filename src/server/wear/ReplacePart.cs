using Zt4Proto;

namespace Server;

/// <summary>Puts a costume part on or takes it off. A whole suit and the parts that it covers exclude each other.</summary>
sealed class ReplacePart : Handler<ReplaceCostume>
{
	protected override void Handle(Session session, ReplaceCostume ask)
	{
		var wardrobe = session.Player.Wardrobe;
		var parts = World.Catalogues.Wear.Parts;
		if (!parts.TryGetValue(ask.ToId, out var part) || ask.Unequip != wardrobe.WornParts.Contains(ask.ToId)
			|| !ask.Unequip && !(wardrobe.Parts.TryGetValue(ask.ToId, out var owned) && World.Expiry.IsValid(owned)))
		{
			session.Send(new ReplaceCostume { ToId = ask.ToId, Unequip = ask.Unequip });
			return;
		}

		var answer = new ReplaceCostume { ToId = ask.ToId, Unequip = ask.Unequip, Succeeded = true };
		foreach (var worn in wardrobe.WornParts.Where(w => w == ask.ToId || Exclude(part, parts[w])).ToArray())
		{
			wardrobe.WornParts.Remove(worn);
			if (ask.Unequip || parts[worn].Part != part.Part)
				answer.Changes.Add(new ReplaceCostumeChange { Part = parts[worn].Part });
			else
				answer.ReplacedId = worn;
		}
		if (!ask.Unequip)
		{
			wardrobe.WornParts.Add(ask.ToId);
			answer.Changes.Add(new ReplaceCostumeChange { Part = part.Part, PartId = ask.ToId });
		}

		World.Expiry.TakeOffExpired(session);
		World.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpAttributes);
		session.Send(answer);
	}

	bool Exclude(CostumePart one, CostumePart other) => one.Part == other.Part || Covers(one, other.Part) || Covers(other, one.Part);

	bool Covers(CostumePart suit, Part part) => suit.SubParts.Any(p => World.Catalogues.Wear.Parts[p].Part == part);
}
