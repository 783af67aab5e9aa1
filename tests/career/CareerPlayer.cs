using ZT4.Client;

namespace Tests;

static class CareerPlayer
{
	/// <summary>Sets the player's progress on the server and sends it to the client.</summary>
	public static void SetProgress(this GameUnderTest game, int fans, int levelsWon, int energy)
	{
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.Do("test", () =>
		{
			session.Player.Fans = session.Player.MaxFans = fans;
			(session.Player.Career.Chapters, session.Player.Career.Energy, session.Player.Career.EnergyAt) = (levelsWon, energy, world.Now);
			session.Send(world.Careers.Record(session.Player));
			world.Profiles.Push(session, PLAYER_DATA.PpFans);
		});
		game.Wait(0.5);
	}

	/// <summary>Skips the hints that new players see on their first day.</summary>
	public static void SkipTutorial(this GameUnderTest game)
	{
		Archive.SetGuidLevel(GuidLevel.None);
		ViewManager.Instance.SwitchView(ViewID.GameSelectView);
		game.Wait(0.5);
		ViewManager.Instance.SwitchView(ViewID.MainView);
	}
}
