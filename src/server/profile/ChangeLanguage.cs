using Zt4Proto;

namespace Server;

sealed class ChangeLanguage : Handler<ChangeLangeuageMsg>
{
	protected override void Handle(Session session, ChangeLangeuageMsg told)
	{
		if (World.Catalogues.Languages.Has(told.Language))
			session.Player.Language = told.Language;
	}
}
