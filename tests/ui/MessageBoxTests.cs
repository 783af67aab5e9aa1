/*
 * Checks alerts, questions, tips, the loading indicator and reward windows from opening to
 * closing. Simple probes replace the main, disconnect and loading views, and the constructor opens
 * the main view so that each box appears over a known screen. Tests open a box, wait for its
 * animation where needed, tap or press Escape, and then check the callback, the visible text or
 * the number of open windows. Time passes only in simulated frames, so the durations are exact to
 * about one frame.
 */
using ZT4.Client;
using Zt4Proto;
using static Tests.ScreensUnderTest;

namespace Tests;

public class MessageBoxTests : IDisposable
{
	/// <summary>
	/// The paths match those of the game's views, so switching to a view loads the probe.
	/// </summary>
	readonly ScreensUnderTest screens = new(("UIPrefab/Views/Main/MainView", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/GameCore/DisconnectView", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/Load/LoadView", """<Probe anchor="stretch"/>"""));

	public MessageBoxTests() => Views.SwitchView("Main/MainView");

	public void Dispose() => screens.Dispose();

	[Fact]
	public void An_alert_without_a_button_can_be_replaced_by_one_with_a_button()
	{
		// Collects text instead of a flag, so a callback that ran twice would show as "22".
		var answers = "";
		MessageBox.ShowAlertBox("one", showOk: false);
		Assert.False(Find("alertBtn")!.Active);
		MessageBox.ShowAlertBox("two", onFinished: () => answers += "2");
		Assert.Equal("two", TextOf("message"));
		screens.Tap("alertBtn");
		screens.Wait(0.3f);
		Assert.Equal("2", answers);
		Assert.False(Find("AlertBox")!.Active);
	}

	[Fact]
	public void An_alert_can_open_another_alert_when_it_closes()
	{
		MessageBox.ShowAlertBox("first", onFinished: () => MessageBox.ShowAlertBox("second"));
		screens.Tap("alertBtn");
		screens.Wait(0.5f);
		Assert.True(Find("AlertBox")!.Active);
		// A scale of 1 shows that the closing animation of the first alert didn't shrink the
		// second one, which uses the same box.
		Assert.Equal(1, Find("AlertBox")!.LocalScale.X, 3);
		Assert.Equal("second", TextOf("message"));
	}

	[Fact]
	public void Escape_does_not_quit_the_game_while_a_problem_is_shown()
	{
		var retried = false;
		MessageBox.ShowProblem("No server", () => retried = true);
		// The first Escape asks whether to quit, and the second takes that question back. The
		// problem must then reappear, with neither quitting nor retrying triggered.
		screens.Press("Escape");
		Assert.Equal("Do you want to quit the game?", TextOf("message"));
		screens.Press("Escape");
		Assert.Equal("No server", TextOf("message"));
		Assert.False(GameProgram.WantsQuit || retried);
		screens.Tap("alertBtn");
		Assert.True(retried);
	}

	[Fact]
	public void An_alert_can_be_shown_after_a_disconnect_has_destroyed_the_previous_one()
	{
		// Left open on purpose, so that the disconnect has a box to destroy. The next alert must
		// not use the destroyed one.
		MessageBox.ShowAlertBox("before");
		Views.OnDisconnect();
		Assert.Equal("GameCore/DisconnectView", Views.CurrentViewID);
		MessageBox.ShowAlertBox("after");
		Assert.Equal("after", TextOf("message"));
	}

	[Fact]
	public void The_button_of_a_question_with_only_one_answer_is_centred()
	{
		// Null means "not answered yet", and Assert.True fails on it as well.
		bool? answer = null;
		ConfirmBox.Ask("Sure?", "Yes", "", a => answer = a, "Title");
		screens.Wait(0.5f);
		Assert.False(Find("cancelBtn")!.Active);
		// confirmDummy2 marks the place of a single button. The empty second label hides the
		// cancel button.
		Assert.Equal(Find("confirmDummy2")!.Position.X, Find("confirmBtn")!.Position.X, 3);
		screens.Tap("confirmBtn");
		Assert.True(answer);
		Assert.Equal(0, Views.windowsCount);
	}

	/// <summary>
	/// The expected number is that of windows still open: 0 over the main view and 1 over the
	/// loading view.
	/// </summary>
	[Theory]
	[InlineData(ViewID.MainView, 0)]
	[InlineData(ViewID.LoadView, 1)]
	public void Escape_closes_a_message_box_except_while_the_game_is_loading(string view, int openWindows)
	{
		Views.SwitchView(view);
		ConfirmBox.Ask("Sure?", "Yes", static () => { });
		screens.Press("Escape");
		Assert.Equal(openWindows, Views.windowsCount);
	}

	/// <summary>
	/// A null button stands for the Escape key, which must count as closing.
	/// </summary>
	[Theory]
	[InlineData("sureButton", Win_PromptBox.ActionType.Confirm)]
	[InlineData("cancelButton", Win_PromptBox.ActionType.UnConfirm)]
	[InlineData("CloseButton", Win_PromptBox.ActionType.Close)]
	[InlineData(null, Win_PromptBox.ActionType.Close)]
	public void A_message_box_reports_the_players_answer_only_once(string? button, Win_PromptBox.ActionType expected)
	{
		List<Win_PromptBox.ActionType> answers = [];
		Win_PromptBox.Open("m", "yes", "no", answers.Add);
		screens.Wait(0.5f);
		if (button == null)
			screens.Press("Escape");
		else
			screens.Tap(button);
		// Comparing the whole list also catches a second report, for example one sent when the
		// window closes after the tap.
		Assert.Equal([expected], answers);
	}

	[Fact]
	public void A_message_box_with_several_pages_runs_its_callback_after_the_last_page()
	{
		var isFinished = false;
		PromptBox.Show(null, ["one", "two"], () => isFinished = true, null);
		screens.Wait(0.5f);
		Assert.Equal("one", TextOf("TipText"));
		screens.Tap("GuideButton");
		// The second page is visible but the callback must still be waiting. It runs on the tap
		// that leaves this page.
		Assert.Equal(("two", false), (TextOf("TipText"), isFinished));
		screens.Tap("GuideButton");
		Assert.True(isFinished);
	}

	[Fact]
	public void A_message_box_whose_button_quits_the_game_can_only_be_closed_with_that_button()
	{
		Win_Tip.Open("Restart, please", quits: true);
		screens.Press("Escape");
		// Taps near the corner of the screen, outside the box, which must not close it either.
		screens.Tap(new System.Numerics.Vector2(9));
		Assert.False(Find("CloseButton")!.Active);
		Assert.True(Views.IsWindowOpen("Win_Tip"));
		// Cleared first, so the value checked below can only come from the button. It is cleared
		// again at the end because it is static and would carry over into other tests.
		GameProgram.WantsQuit = false;
		screens.Tap("confirmBtn");
		Assert.True(GameProgram.WantsQuit);
		GameProgram.WantsQuit = false;
	}

	/// <summary>
	/// The first tip has been open for 1.3 seconds when it is replaced. If its timer kept running,
	/// the second tip would vanish within half a second. Instead it must last more than 1.5 seconds
	/// and be gone after 1.8.
	/// </summary>
	[Fact]
	public void A_tip_that_replaces_another_one_is_shown_for_its_full_duration()
	{
		Win_TipBox.Open("first");
		screens.Wait(1.3f);
		Win_TipBox.Open("second");
		screens.Wait(1.5f);
		Assert.True(Views.IsWindowOpen("Main/Win_TipBox"));
		screens.Wait(0.3f);
		Assert.False(Views.IsWindowOpen("Main/Win_TipBox"));
	}

	[Fact]
	public void The_loading_indicator_shows_an_error_after_its_timeout()
	{
		Views.OpenCircleLoadingWindow();
		// The checks at 9.9 and 10.2 seconds enclose a timeout of about 10 seconds. The error tip
		// that follows must also close by itself.
		screens.Wait(9.9f);
		Assert.True(Views.IsWindowOpen("Win_CircleLoading"));
		screens.Wait(0.3f);
		Assert.False(Views.IsWindowOpen("Win_CircleLoading"));
		Assert.True(Views.IsWindowOpen("Win_SystemTip"));
		screens.Wait(2.5f);
		Assert.Equal(0, Views.windowsCount);
	}

	[Fact]
	public void VIP_rewards_are_shown_one_after_the_other_when_all_other_windows_are_closed()
	{
		Game.Instance.MarkHubEntered();
		Win_Help.Open("text");
		// Both rewards arrive while the help window is open, so they have to wait.
		for (uint i = 1; i < 3; i++)
			Views.DispatchMsg(new GainRewardMsg { GainType = "vip", Rewards = { new PackageItem { Id = i, Count = i } } });
		screens.RunFrames();
		Assert.Null(Views.TryGetWindow<Win_RecieveGifts>());
		Views.CloseWindow("Win_Help");
		screens.RunFrames();
		var first = Views.TryGetWindow<Win_RecieveGifts>();
		Assert.NotNull(first);
		screens.RunFrames(5);
		// The same instance after five more frames shows that the second reward waits until the
		// first window is closed.
		Assert.Same(first, Views.TryGetWindow<Win_RecieveGifts>());
		first.CloseWindow();
		screens.RunFrames();
		Assert.NotNull(Views.TryGetWindow<Win_RecieveGifts>());
	}
}
