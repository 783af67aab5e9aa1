using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Stores the player's progress in the tutorial.</summary>
sealed class Tutorial : Handler<TutorialMsg>
{
	const int LastSlot = 22;

	/// <summary>The key of the tutorial entry that stores the player's current step, and the step number of the first lesson.</summary>
	const int CurrentStepSlot = 0;

	const int TutorialMatchStep = 7;

	/// <summary>Whether the player has finished the tutorial's first lesson. Other players can only challenge them after that.</summary>
	public static bool CanPlay(Player player) => player.Tutorial.TryGetValue(CurrentStepSlot, out var step) && step != TutorialMatchStep;

	protected override void Handle(Session session, TutorialMsg message)
	{
		foreach (var entry in message.TutorialInfo.Split(',', 100))
			if (entry.Split(':') is [var slot, var value]
				&& int.TryParse(slot, CultureInfo.InvariantCulture, out var number) && number is >= 0 and <= LastSlot
				&& int.TryParse(value, CultureInfo.InvariantCulture, out var progress))
				session.Player.Tutorial[number] = progress;
	}
}
