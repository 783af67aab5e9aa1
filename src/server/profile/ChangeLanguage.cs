/*
 * Stores the player's chosen language, and ignores one that the catalogue lacks without replying.
 */
using Zt4Proto;

namespace Server;

sealed class ChangeLanguage : Handler<ChangeLangeuageMsg>
{
	protected override void Handle(Session session, ChangeLangeuageMsg message)
	{
		if (World.Catalogues.Languages.Has(message.Language))
			session.Player.Language = message.Language;
	}
}
