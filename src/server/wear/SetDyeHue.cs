/*
 * Stores hues from 0 to 360 for equipment above rank 0, skips other entries and sends no answer.
 */
using Zt4Proto;

namespace Server;

sealed class SetDyeHue : Handler<SetDyeHueMsg>
{
	protected override void Handle(Session session, SetDyeHueMsg message)
	{
		var equips = session.Player.Wardrobe.Equips;
		foreach (var dye in message.Dyehues)
			if (dye.DyeHue is >= 0 and <= 360 && equips.TryGetValue(dye.EquipId, out var item) && item.Rank > 0)
				item.DyeHue = dye.DyeHue;
	}
}
