using ZT4.Client;

namespace Tests;

static class CareerSteps
{
	/// <summary>Sets the player's progress on the server and sends it to the client.</summary>
	public static void SetProgress(this GameUnderTest game, int fans, int levelsWon, int energy)
	{
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			session.Player.Fans = session.Player.MaxFans = fans;
			var career = session.Player.Career;
			(career.CompletedLevels, career.Energy, career.EnergyRefillStart) = (levelsWon, energy, world.Now);
			session.Send(world.Careers.Record(session.Player));
			world.Profiles.Push(session, PLAYER_DATA.PpFans);
		});
		game.Wait(0.5);
	}

	/// <summary>Starts career mode and waits for the first task.</summary>
	public static void StartCareer(this GameUnderTest game)
	{
		PVEManager.Instance.Play();
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.GameView7, "the career");
	}

	/// <summary>Leaves the current career task and starts another one.</summary>
	public static void StartTask(this GameUnderTest game, PveLevelSetting task)
	{
		CareerPitch.Enter(task.baseNum, task.subNum);
		ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.GameView7, "the task");
	}

	/// <summary>Returns the first career task of each kind.</summary>
	public static PveLevelSetting[] OneTaskOfEachKind()
	{
		var tasks =
			from level in Enumerable.Range(1, PVEServer.Instance.MaxBaseNum())
			from task in Enumerable.Range(1, 5)
			select PVEServer.Instance.GetLevelSetting(level, task)!;
		return [.. tasks.DistinctBy(static task => task.Kind)];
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
