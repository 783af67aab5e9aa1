using Zt4Proto;

namespace Server;

/// <summary>Changes one feature of the face.</summary>
sealed class ReplaceBaseAppearance : Handler<ReplaceBaseAppearanceMsg>
{
	protected override void Handle(Session session, ReplaceBaseAppearanceMsg ask)
	{
		var player = session.Player;
		var failed = !World.Outfits.MayWear(player, ask.ReplacedId)
			|| !player.Wardrobe.Face.Set(World.Catalogues.Wear.Looks[ask.ReplacedId].Part, ask.ReplacedId);
		session.Send(new ReplaceBaseAppearanceMsg { Part = ask.Part, ReplacedId = ask.ReplacedId, Failed = failed });
	}
}
