using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Stores the player's progress in the tutorial.</summary>
sealed class Tutorial : Handler<TutorialMsg>
{
	/// <summary>How many values a client can store. The client decides what they mean, and doesn't use all of them yet.</summary>
	const int MaxSlots = 100;

	/// <summary>The slot in the player's saved tutorial progress that contains the current step.</summary>
	const int CurrentStepSlot = 0;

	/// <summary>The tutorial step in which new players learn to shoot and to keep. The client must use the same number.</summary>
	const int TutorialMatchStep = 7;

	/// <summary>Whether the player has finished the tutorial match. Before that, strangers can't invite them to a match.</summary>
	public static bool HasFinishedTutorialMatch(Player player) =>
		player.Tutorial.TryGetValue(CurrentStepSlot, out var step) && step != TutorialMatchStep;

	protected override void Handle(Session session, TutorialMsg message)
	{
		foreach (var entry in message.TutorialInfo.Split(',', MaxSlots))
			if (entry.Split(':') is [var slot, var value]
				&& int.TryParse(slot, CultureInfo.InvariantCulture, out var number) && number is >= 0 and < MaxSlots
				&& int.TryParse(value, CultureInfo.InvariantCulture, out var progress))
				session.Player.Tutorial[number] = progress;
	}
}
