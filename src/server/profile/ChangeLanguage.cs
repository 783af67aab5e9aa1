using Zt4Proto;

namespace Server;

sealed class ChangeLanguage : Handler<ChangeLangeuageMsg>
{
	const int Longest = 20;

	protected override void Handle(Session session, ChangeLangeuageMsg told)
	{
		if (told.Language.Length <= Longest && told.Language.All(char.IsAsciiLetter))
			session.Player.Language = told.Language;
	}
}
