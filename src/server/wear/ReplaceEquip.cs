/*
 * Swaps equipment by moving the IsEquiping flag, which Outfits reads when it calculates
 * attributes.
 */
using Zt4Proto;

namespace Server;

/// <summary>Lets the player wear another piece of equipment in place of the current one.</summary>
sealed class ReplaceEquip : Handler<ReplaceEquipMsg>
{
	protected override void Handle(Session session, ReplaceEquipMsg request)
	{
		var equips = session.Player.Wardrobe.Equips;
		var equipment = World.Catalogues.Wear.Equipment;
		// Refuses items that are missing, at rank 0, already worn or not in the catalogue.
		if (!equips.TryGetValue(request.SourceEquipId, out var item) || item.Rank == 0 || item.IsEquiping
			|| !equipment.TryGetValue(item.EquipId, out var data))
		{
			session.Send(new ReplaceEquipMsg { SourceEquipId = request.SourceEquipId, ReplacedEquipId = request.ReplacedEquipId, Failed = true });
			return;
		}

		// Finds the worn item for the same body part. A worn item without a catalogue entry gives
		// null here and doesn't match.
		var worn = equips.Values.FirstOrDefault(e => e.IsEquiping && equipment.GetValueOrDefault(e.EquipId)?.Part == data.Part);
		if (worn != null)
			worn.IsEquiping = false;
		item.IsEquiping = true;
		World.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		// ReplacedEquipId is 0 if nothing was worn there.
		session.Send(new ReplaceEquipMsg { SourceEquipId = item.EquipId, ReplacedEquipId = worn?.EquipId ?? 0 });
	}
}
