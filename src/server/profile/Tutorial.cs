using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Keeps how far the player has come in the lessons. Values may fall again: the last one counts.</summary>
sealed class Tutorial : Handler<TutorialMsg>
{
	const int LastSlot = 22;

	protected override void Handle(Session session, TutorialMsg told)
	{
		foreach (var entry in told.TutorialInfo.Split(',', 100))
			if (entry.Split(':') is [var slot, var value]
				&& int.TryParse(slot, CultureInfo.InvariantCulture, out var number) && number is >= 0 and <= LastSlot
				&& int.TryParse(value, CultureInfo.InvariantCulture, out var progress))
				session.Player.Tutorial[number] = progress;
	}
}
