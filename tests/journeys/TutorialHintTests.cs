using Engine;
using ZT4.Client;
using Player = Server.Player;

namespace Tests;

/// <summary>Tests the hints that players see after the tutorial match, for example about fan letters and jerseys.</summary>
public sealed class TutorialHintTests : IDisposable
{
	readonly GameUnderTest game = new("later", hasTutorial: true);

	public void Dispose() => game.Dispose();

	/// <summary>Starts the game with a player who has completed the tutorial match.</summary>
	void StartWith(Action<Player> change)
	{
		game.EnterName("Ana");
		game.Until(() => game.CanTap("GuideButton"), "the coach's greeting");
		game.Server.World.RunRequest("test", () =>
		{
			var me = game.Server.World.Online.Values.Single();
			var player = me.Player;
			(player.LessonOver, player.Tutorial[0], player.Stadium, player.StadiumShown) = (true, (int)GuidLevel.Over, 2, 2);
			change(player);
			game.Server.World.FanUnlocks.Update(me);
			game.Server.World.FanLetters.Deliver(me);
		});
		// The career has its own tutorial.
		Archive.SetPVEGuide(5);
		game.Restart();
	}

	/// <summary>Waits for a text, then closes it.</summary>
	void ReadText(string textId)
	{
		var words = ((List<string>)TextManager.Instance[textId])[0];
		game.Until(() => OpenText?.Node.FindChildRecursive("TipText")?.Get<Text>()?.DisplayedText?.StartsWith(words) == true, words);
		game.SaveScreenshot(textId, 0.5);
		if (!game.CanTap("GuideButton"))
			game.Touch(new(640, 300));
		while (game.CanTap("GuideButton"))
			game.Tap("GuideButton");
		game.Wait(1);
	}

	static UIWindowBase? OpenText => ViewManager.Instance is var views
		? views.TryGetWindow<PromptBox>() ?? views.TryGetWindow<PromptStrip>() ?? (UIWindowBase?)views.TryGetWindow<TutorialGuide>() : null;

	void TapTarget()
	{
		game.Until(() => ViewManager.Instance.TryGetWindow<FingerGuide>() != null, "a pointing finger");
		game.SaveScreenshot("finger", 1.2);
		game.Touch(GameUnderTest.CenterOf(ViewManager.Instance.TryGetWindow<FingerGuide>()!.Target));
		game.Wait(1);
	}

	[Fact]
	public void The_coach_suggests_better_equipment_before_explaining_jerseys()
	{
		const uint GrassRunners = 1202;
		StartWith(player => player.Wardrobe.Equips[GrassRunners] = new() { EquipId = GrassRunners, Rank = 1 });
		game.ToHub();
		game.OpenWardrobe();
		ReadText(Texts.DressYourPlayer);
		ReadText(Texts.PutOnNewEquipment);
		Assert.Equal("VC_EquipPartButton(Clone)", ViewManager.Instance.TryGetWindow<FingerGuide>()?.Target.Name);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void The_coach_explains_jerseys_and_appearance_in_the_wardrobe(bool opensJerseys)
	{
		StartWith(static player => player.Fans = 300);
		game.ToHub();
		if (opensJerseys)
			ViewManager.Instance.SwitchView(ViewID.PlayerShowView, PlayerShowView.JerseyPanelID);
		else
			game.Tap("EquipButton");
		ReadText(Texts.DressYourPlayer);
		if (!opensJerseys)
			TapTarget();
		ReadText(Texts.ChooseJersey);
		for (var tap = 0; tap < 5; tap++)
			TapTarget();
		ReadText(Texts.TapYourLooks);
		TapTarget();
		ReadText(Texts.ChangeYourLooks);
		game.Tap("BackButton");
		ReadText(Texts.LookingGood);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_coach_explains_the_first_fan_letter_even_if_a_task_is_already_complete()
	{
		StartWith(static player =>
		{
			(player.Stadium, player.StadiumShown, player.Fans, player.Tutorial[0]) = (1, 1, 80, (int)GuidLevel.ShowCartas);
			(player.Tasks.Slots[0].Task, player.Tasks.Slots[0].Progress) = (3, 12);
		});
		ReadText(Texts.FirstFanLetter);
		Nothing.In(game.Errors);
	}

	/// <summary>A player with 500 fans would normally get the hint about tasks.</summary>
	[Fact]
	public void The_hint_about_free_diamonds_appears_before_the_one_about_tasks()
	{
		StartWith(static player => (player.Stadium, player.StadiumShown, player.Fans, player.Tutorial[0]) = (1, 1, 550, (int)GuidLevel.GetDiamond));
		ReadText(Texts.FreeChestInStore);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// A friend's invitation arrives while the coach is talking, and the player accepts it. The coach repeats the hint after the next match.
	/// </summary>
	[Fact]
	public void Tutorial_hints_continue_after_a_friends_invitation()
	{
		StartWith(static player => (player.Stadium, player.StadiumShown, player.Fans, player.Tutorial[0]) = (1, 1, 80, (int)GuidLevel.ShowCartas));
		game.Until(() => game.CanTap("GuideButton"), "the coach");
		game.Server.World.RunRequest("test",
			() => game.Server.World.Online.Values.Single().Send(new Zt4Proto.ChallengeMsg { Room = "Bob" }));
		game.Until(() => game.CanTap("JoinButton"), "the invitation above the hint", 3);
		ReadText(Texts.FirstFanLetter);
		Assert.True(ViewManager.Instance.TryGetWindow<FingerGuide>()!.BlocksClicks);
		game.SaveScreenshot("call", 0.5);
		game.Tap("JoinButton");

		// Bob doesn't exist on the server, so the player searches for another opponent.
		game.Until(() => ViewManager.Instance.CurrentVcs.OfType<VC_Match>().Any(static search => search.CancelButton?.Node.ActiveInTree == true),
			"the search", 10);
		ViewManager.Instance.CurrentVcs.OfType<VC_Match>().Single().CancelButton!.Click();
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		// The interrupted hint returns after the next match.
		DataCenter.Instance.ResetMatchState();
		ViewManager.Instance.SwitchView(ViewID.MainView);
		ReadText(Texts.FirstFanLetter);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_coach_explains_tasks_before_golden_balls_and_winning_streaks()
	{
		// Give the player enough coins to upgrade a skill at the end, even if they lose the match.
		StartWith(static player => (player.Fans, player.Coins) = (500, 5000));
		// The daily login comes first.
		game.ToHub();
		ViewManager.Instance.SwitchView(ViewID.MainView);
		TapTarget();
		ReadText("TXT_TaskGuide_Matches");
		game.OpenTab(2);
		ReadText(Texts.WhatGoldenBallTasksBring);
		CompleteTask(1);
		game.OpenTab(0);
		game.OpenTab(2);
		TapTarget();
		ReadText(Texts.HitTheTargets);
		// The click that closed the coach's text also counted as the first shot.
		game.Until(() => game.CanTap("Area"), "a target");
		game.Tap("Area");
		ReadText(Texts.LastGoldenBall);
		game.Until(() => game.CanTap("BackButton"), "the button to leave");
		game.Tap("BackButton");
		game.ContinueUntil(() => game.CanTap("TaskButton"), "the hub");
		game.Tap("TaskButton");
		ReadText(Texts.YourWinningStreak);
		game.OpenTab(2);
		ReadText(Texts.NewTasksEveryDay);
		game.Tap("BackButton");
		ReadText(Texts.EachWinIsOneStep);
		game.PlayUntil(game.MatchIsOver, "a match");
		game.ContinueUntil(() => game.CanTap("PowerButton"), "the hub");
		TapTarget();
		TapTarget();
		ReadText(Texts.UpgradeSkill);
		TapTarget();
		game.Until(() => SkillManager.Instance.GetSkillInfo((uint)SkillName.BannaBall)?.SkillLevel == 2, "a better skill");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void After_the_last_hint_about_golden_balls_the_coach_suggests_a_match()
	{
		StartWith(static player => (player.Fans, player.Tutorial[11], player.Tutorial[21]) = (520, 1, (int)GoldenBallGuide.DailyTasks));
		game.ToHub();
		game.Tap("TaskButton");
		game.Until(() => game.CanTap("BackButton"), "the tasks");
		game.OpenTab(2);
		ReadText(Texts.NewTasksEveryDay);
		game.Tap("BackButton");
		ReadText(Texts.KeepPlaying);
		Nothing.In(game.Errors);
	}

	/// <summary>Completes the first step of a task that brings golden balls.</summary>
	void CompleteTask(int slot) => game.Server.World.RunRequest("test", () =>
	{
		var (world, me) = (game.Server.World, game.Server.World.Online.Values.Single());
		var task = me.Player.Tasks.Slots[slot];
		task.Progress = world.Tasks.Message.TaskInfo[task.Task - 1].Tasks[0].Value;
		me.Send(world.Tasks.PlayerTasks(me.Player));
	});
}
