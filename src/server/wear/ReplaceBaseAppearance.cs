/*
 * Asks Outfits.CanWear whether the player may use the look, then stores it in the face.
 */
using Zt4Proto;

namespace Server;

/// <summary>Changes one facial feature.</summary>
sealed class ReplaceBaseAppearance : Handler<ReplaceBaseAppearanceMsg>
{
	protected override void Handle(Session session, ReplaceBaseAppearanceMsg request)
	{
		var player = session.Player;
		// The catalogue decides which feature changes; request.Part is only echoed. CanWear must
		// run first, because it ensures that Looks contains the id.
		var failed = !World.Outfits.CanWear(player, request.ReplacedId)
			|| !player.Wardrobe.Face.Set(World.Catalogues.Wear.Looks[request.ReplacedId].Part, request.ReplacedId);
		session.Send(new ReplaceBaseAppearanceMsg { Part = request.Part, ReplacedId = request.ReplacedId, Failed = failed });
	}
}
