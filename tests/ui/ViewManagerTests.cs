/*
 * Tests how the view manager opens, closes, caches and stacks views, windows and widgets. The
 * replacement templates consist mainly of probes, which record their calls in the static list
 * Probe.Events as a name, an action and the parameters. A test performs a few steps, takes the
 * recorded events and compares their exact order. Taking them also empties the list, so tests
 * often do it once beforehand to drop the events of their preparation.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;
using static Tests.ScreensUnderTest;

namespace Tests;

public class ViewManagerTests : IDisposable
{
	/// <summary>
	/// The attributes select the cases: RankingView refuses to go back, W2 has no animation and
	/// doesn't block input, and "unwanted" needs no initialising.
	/// </summary>
	readonly ScreensUnderTest screens = new(
		("UIPrefab/Views/Main/MainView", """<Probe name="main" anchor="stretch"/>"""),
		("UIPrefab/Views/A/One",
			"""<Probe anchor="stretch"><Probe name="inner"/><Probe name="unwanted" needsInitialising="false"/></Probe>"""),
		("UIPrefab/Views/A/Two", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/League/RankingView", """<Probe anchor="stretch" allowsBack="false"/>"""),
		("UIPrefab/Views/GameCore/GameSelectView", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Window/W1", """<ProbeWindow anchor="stretch"><Probe name="part"/></ProbeWindow>"""),
		("UIPrefab/Window/W2", """<ProbeWindow anchor="stretch" _NeedAnimation="false" blocksInput="false"/>"""),
		("UIPrefab/GlobalWidget/G", """<Node anchor="stretch"><Probe name="widget"/></Node>"""));

	/// <summary>
	/// The list is static and outlives a test. The screens are created before this body runs, so
	/// events from their creation are dropped too.
	/// </summary>
	public ViewManagerTests() => Probe.Events.Clear();

	public void Dispose() => screens.Dispose();

	/// <summary>Returns the recorded calls of view methods and clears the list.</summary>
	static string[] TakeEvents()
	{
		// The events must be copied before the list is cleared, or the caller would get an empty
		// result.
		string[] events = [.. Probe.Events];
		Probe.Events.Clear();
		return events;
	}

	[Fact]
	public void Switching_to_a_view_closes_the_previous_one()
	{
		Views.SwitchView("A/One", 1, "x");
		Assert.Equal(["One open 1,x", "inner open 1,x"], TakeEvents());
		Assert.Null(Find("unwanted"));

		Views.SwitchView("A/Two");
		Assert.Equal(["One close", "inner close", "Two open "], TakeEvents());
		Assert.Equal(("A/Two", "Two", "A/One"), (Views.CurrentViewID, Views.CurrentViewName, Views.PreViewId));
		Assert.Single(Views.GetAllView());
	}

	[Fact]
	public void A_view_cannot_open_another_view_while_it_is_closing()
	{
		Views.SwitchView("A/Two");
		// The closing view tries to open a third one. This must be ignored, so that just the
		// requested view remains.
		Views.CurrentVcs[0].Get<Probe>()!.OnClosing = static () => Views.SwitchView("League/RankingView");
		Views.SwitchView("A/One");
		Assert.Equal("One", Assert.Single(Views.GetAllView()).Name);

		Views.OpenWindow("W1");
		// Unlike views, a window may open while another closes. The new W1 opens in the middle of
		// closing the old one, before the old part is closed, and must survive.
		Views.TryGetWindow<ProbeWindow>()!.OnClosing = static () => Views.OpenWindow("W1", ["again"]);
		TakeEvents();
		Views.CloseWindow("W1");
		Assert.Equal(["W1 close", "W1 open again", "part open again", "part close"], TakeEvents());
		Assert.Equal(1, Views.windowsCount);
		Assert.NotNull(Views.TryGetWindow<Probe>());
	}

	[Fact]
	public void A_cached_view_is_reused_with_new_parameters()
	{
		// A cached view is released instead of closed, and resumed instead of opened. Switching to
		// the view that is already shown also goes through both steps.
		Views.AddNeedCacheView("A/Two");
		Views.SwitchView("A/Two");
		var view = Views.GetCurrentView;
		Views.SwitchView("A/Two", 7);
		Assert.Same(view, Views.GetCurrentView);
		Views.SwitchView("A/One");
		Views.OpenView("A/Two", 8);
		Assert.Equal(["Two open ", "Two release", "Two resume 7", "Two release", "One open ", "inner open ", "Two resume "], TakeEvents());
	}

	[Fact]
	public void Cached_views_are_created_again_when_the_tutorial_starts()
	{
		Views.AddNeedCacheView("A/Two");
		Views.SwitchView("A/Two");
		var view = Views.GetCurrentView;
		// The change of this state must make the cached view unusable, although its ID is still
		// registered for caching.
		Game.Instance.TutorialState = TutorialState.First;
		Views.SwitchView("A/Two");
		Assert.NotSame(view, Views.GetCurrentView);
	}

	[Fact]
	public void Going_back_opens_the_previous_view_again()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W2");
		TakeEvents();
		// OpenView keeps the previous view and only hides it, but closes its windows. That is why
		// going back reports "back" and not "open".
		Views.OpenView("A/Two");
		Assert.Equal(["W2 close", "Two open "], TakeEvents());
		Assert.False(Find("One")!.Active);

		Views.GoBack();
		Assert.Equal(["Two close", "One back", "inner back"], TakeEvents());
		Assert.Equal("A/One", Views.CurrentViewID);
		Assert.Equal(0, Views.windowsCount);
		// There is no earlier view left, so this must do nothing.
		Views.GoBack();
		Assert.Equal("A/One", Views.CurrentViewID);
	}

	[Fact]
	public void Switching_to_the_hub_closes_all_previous_views()
	{
		Views.SwitchView("A/One");
		Views.OpenView("A/Two");
		TakeEvents();
		Views.SwitchView("Main/MainView");
		// The views close from the newest to the oldest, before the hub opens.
		Assert.Equal(["Two close", "One close", "inner close", "MainView open "], TakeEvents());
		Assert.Single(Views.GetAllView());
	}

	[Fact]
	public void Returning_to_a_view_does_not_reopen_a_window_that_was_still_closing()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1");
		Views.OpenView("A/Two");
		// No frame has run since W1 began to close, so it still exists here. The wait below gives
		// its animation time to end.
		Views.GoBack();
		Assert.False(Views.IsWindowOpen("W1"));
		screens.Wait(0.5f);
		Assert.Null(Find("W1(Clone)"));
	}

	[Fact]
	public void The_current_view_receives_server_messages_before_widgets_and_windows()
	{
		Views.SwitchView("A/One");
		Views.ShowWidget("G");
		Assert.Equal("G", Views.CurrentWidgetID);
		// Closing only hides the widget. It still receives the message below, although it is no
		// longer the current one.
		Views.CloseWidget("G");
		Assert.Equal("", Views.CurrentWidgetID);
		Views.OpenWindow("W1");
		TakeEvents();
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.OpCoincountChanged));
		// Within a view, inner parts come before the view itself, but a window comes before its
		// parts.
		Assert.Equal(["inner message", "One message", "widget message", "W1 OpCoincountChanged", "part message"], TakeEvents());
	}

	[Fact]
	public void Opening_a_window_twice_shows_it_only_once()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1", [1]);
		Views.OpenWindow("W1", [2]);
		Assert.Equal(1, Views.windowsCount);
		Views.OpenWindow("W2");
		var block = Views.uiWindowBlock.Node;
		var window = Views.TryGetWindow<ProbeWindow>()!;
		Assert.True(block.Active);
		// The block lies directly below the window, where it catches the clicks that miss the
		// window without covering it.
		Assert.Equal(window.Node.Index - 1, block.Index);

		TakeEvents();
		// Click outside the windows.
		screens.Tap(new System.Numerics.Vector2(5));
		Assert.Equal(["W1 close", "part close"], TakeEvents());
		// W2 is still open but doesn't block input, so the block must go as soon as W1 closes.
		Assert.False(block.Active);
		Views.CloseWindow("W2");
		Assert.Equal(["W2 close"], TakeEvents());
	}

	[Fact]
	public void A_closed_widget_is_reused_when_it_is_opened_again()
	{
		Views.SwitchView("A/One");
		TakeEvents();
		Views.ShowWidget("G");
		Views.CloseWidget("G");
		// IsWidgetShow stays true for a hidden widget and only becomes false when it is destroyed.
		Assert.True(Views.IsWidgetShow("G"));
		Assert.False(Find("widget")!.ActiveInTree);
		Views.ShowWidget("G");
		Views.SwitchView("A/Two");
		Assert.True(Find("widget")!.ActiveInTree);
		Views.DestroyWidget("G");
		Assert.False(Views.IsWidgetShow("G"));
		Assert.Null(Find("widget"));
		Assert.Equal(["widget open ", "widget close", "widget resume ", "One close", "inner close", "Two open ", "widget close"], TakeEvents());
	}

	/// <summary>
	/// The first two views have the same template, so the ID decides between them. RankingView
	/// stays because of its allowsBack attribute.
	/// </summary>
	[Theory]
	[InlineData("GameCore/GameSelectView", "Main/MainView")]
	[InlineData("A/Two", "A/Two")]
	[InlineData("League/RankingView", "League/RankingView")]
	public void The_Back_key_only_returns_to_the_hub_from_menu_pages_that_allow_it(string view, string expectedView)
	{
		Views.SwitchView(view);
		screens.Press("Escape");
		Assert.Equal(expectedView, Views.CurrentViewID);
	}

	[Fact]
	public void The_Back_key_closes_windows_and_then_asks_whether_to_quit()
	{
		Views.SwitchView("Main/MainView");
		Views.OpenWindow("W1");
		Views.OpenCircleLoadingWindow();
		// While the loading window is open, Escape must not close anything.
		screens.Press("Escape");
		Assert.True(Views.IsWindowOpen("Win_CircleLoading"));
		Views.CloseCircleLoadingWindow();
		screens.Press("Escape");
		Assert.Equal(0, Views.windowsCount);
		screens.Press("Escape");
		Assert.True(Views.IsWindowOpen("ConfirmBox"));
		GameProgram.WantsQuit = false;
		screens.Wait(0.5f);
		// In this box, the button named cancelBtn is the one that quits. The flag is static, so it
		// is reset afterwards.
		screens.Tap("cancelBtn");
		Assert.True(GameProgram.WantsQuit);
		GameProgram.WantsQuit = false;
	}

	[Fact]
	public void Escape_in_a_text_field_does_not_close_the_window()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1");
		var field = Node.Create("Field", Find("W1(Clone)")).Add<InputField>();
		field.Focus();
		// The focused field uses up the first Escape by giving up the focus. Only the second one
		// reaches the window.
		screens.Press("Escape");
		Assert.False(field.IsFocused);
		Assert.True(Views.IsWindowOpen("W1"));
		screens.Press("Escape");
		Assert.False(Views.IsWindowOpen("W1"));
	}

	[Fact]
	public void Opening_a_missing_window_logs_an_error_and_changes_nothing()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("No/Such");
		// Neither call may throw. Each one logs its own error and leaves the number of windows at
		// 0.
		Views.CloseWindow(null);
		Assert.Contains(screens.Log, l => l.EndsWith("are u sure window prefab path right?path is UIPrefab/Window/No/Such"));
		Assert.Contains(screens.Log, l => l.EndsWith("[ViewManager] error closing window. Window id is null"));
		Assert.Equal(0, Views.windowsCount);
	}
}
