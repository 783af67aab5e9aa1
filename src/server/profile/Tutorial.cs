using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Keeps how far the player has come in the lessons. Values may fall again: the last one counts.</summary>
sealed class Tutorial : Handler<TutorialMsg>
{
	const int LastSlot = 22;

	/// <summary>Where the game notes what he is led through next, and what stands there until he has learnt to play.</summary>
	const int GuideSlot = 0, Lesson = 7;

	/// <summary>Before and in his lesson he is left in peace.</summary>
	public static bool CanPlay(Player player) => player.Tutorial.TryGetValue(GuideSlot, out var step) && step != Lesson;

	protected override void Handle(Session session, TutorialMsg message)
	{
		foreach (var entry in message.TutorialInfo.Split(',', 100))
			if (entry.Split(':') is [var slot, var value]
				&& int.TryParse(slot, CultureInfo.InvariantCulture, out var number) && number is >= 0 and <= LastSlot
				&& int.TryParse(value, CultureInfo.InvariantCulture, out var progress))
				session.Player.Tutorial[number] = progress;
	}
}
