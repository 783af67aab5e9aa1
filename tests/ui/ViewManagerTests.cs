using Engine;
using ZT4.Client;
using Zt4Proto;
using static Tests.ScreensUnderTest;

namespace Tests;

public class ViewManagerTests : IDisposable
{
	readonly ScreensUnderTest screens = new(
		("UIPrefab/Views/Main/MainView", """<Probe name="main" anchor="stretch"/>"""),
		("UIPrefab/Views/A/One", """<Probe anchor="stretch"><Probe name="inner"/><Probe name="unwanted" wanted="false"/></Probe>"""),
		("UIPrefab/Views/A/Two", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/A/Held", """<Probe anchor="stretch" letsBack="false"/>"""),
		("UIPrefab/Views/GameCore/GameSelectView", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Window/W1", """<ProbeWindow anchor="stretch"><Probe name="part"/></ProbeWindow>"""),
		("UIPrefab/Window/W2", """<ProbeWindow anchor="stretch" _NeedAnimation="false" blocks="false"/>"""),
		("UIPrefab/GlobalWidget/G", """<Node anchor="stretch"><Probe name="widget"/></Node>"""));

	public ViewManagerTests() => Probe.Heard.Clear();

	public void Dispose() => screens.Dispose();

	/// <summary>What was heard since the last question.</summary>
	static string[] Heard()
	{
		string[] all = [.. Probe.Heard];
		Probe.Heard.Clear();
		return all;
	}

	[Fact]
	public void Switching_closes_the_old_view_and_opens_what_the_new_one_wants()
	{
		Views.SwitchView("A/One", 1, "x");
		Assert.Equal(["One open 1,x", "inner open 1,x"], Heard());
		Assert.Null(Find("unwanted"));

		Views.SwitchView("A/Two");
		Assert.Equal(["One close", "inner close", "Two open "], Heard());
		Assert.Equal(("A/Two", "Two", "A/One"), (Views.CurrentViewID, Views.CurrentViewName, Views.PreViewId));
		Assert.Single(Views.GetAllView());
	}

	[Fact]
	public void A_closing_view_cannot_choose_the_next_and_a_closing_window_may_open_itself_anew()
	{
		Views.SwitchView("A/Two");
		Views.CurrentVcs[0].Get<Probe>()!.Closing = static () => Views.SwitchView("A/Held");
		Views.SwitchView("A/One");
		Assert.Equal("One", Assert.Single(Views.GetAllView()).Name);

		Views.OpenWindow("W1");
		Views.TryGetWindow<ProbeWindow>()!.Closing = static () => Views.OpenWindow("W1", ["again"]);
		Heard();
		Views.CloseWindow("W1");
		Assert.Equal(["W1 close", "W1 open again", "part open again", "part close"], Heard());
		Assert.Equal(1, Views.windowsCount);
		Assert.NotNull(Views.TryGetWindow<Probe>());
	}

	[Fact]
	public void A_view_of_the_match_rests_and_comes_back_with_its_caller_s_values()
	{
		Views.AddNeedCacheView("A/Two");
		Views.SwitchView("A/Two");
		var view = Views.GetCurrentView;
		Views.SwitchView("A/Two", 7);
		Assert.Same(view, Views.GetCurrentView);
		Views.SwitchView("A/One");
		Views.OpenView("A/Two", 8);
		Assert.Equal(["Two open ", "Two release", "Two resume 7", "Two release", "One open ", "inner open ", "Two resume "], Heard());
	}

	[Fact]
	public void A_kept_view_that_lacks_what_beginners_see_is_built_anew_for_them()
	{
		Views.AddNeedCacheView("A/Two");
		Views.SwitchView("A/Two");
		var view = Views.GetCurrentView;
		Game.Instance.Lesson = LessonState.First;
		Views.SwitchView("A/Two");
		Assert.NotSame(view, Views.GetCurrentView);
	}

	[Fact]
	public void Going_back_finds_the_view_and_its_windows_as_they_were()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W2");
		Heard();
		Views.OpenView("A/Two");
		Assert.Equal(["W2 close", "Two open "], Heard());
		Assert.False(Find("One")!.Active);

		Views.GoBack();
		Assert.Equal(["Two close", "One back", "inner back"], Heard());
		Assert.Equal("A/One", Views.CurrentViewID);
		Assert.Equal(0, Views.windowsCount);
		Views.GoBack();
		Assert.Equal("A/One", Views.CurrentViewID);
	}

	[Fact]
	public void The_way_home_closes_what_waits_below_too()
	{
		Views.SwitchView("A/One");
		Views.OpenView("A/Two");
		Heard();
		Views.SwitchView("Main/MainView");
		Assert.Equal(["Two close", "One close", "inner close", "MainView open "], Heard());
		Assert.Single(Views.GetAllView());
	}

	[Fact]
	public void A_window_that_zooms_away_is_not_open_again_after_going_back()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1");
		Views.OpenView("A/Two");
		Views.GoBack();
		Assert.False(Views.IsWindowOpen("W1"));
		screens.Wait(0.5f);
		Assert.Null(Find("W1(Clone)"));
	}

	[Fact]
	public void Messages_reach_the_newest_part_first_then_widgets_windows_and_their_parts()
	{
		Views.SwitchView("A/One");
		Views.ShowWidget("G");
		Assert.Equal("G", Views.CurrentWidgetID);
		Views.CloseWidget("G");
		Assert.Equal("", Views.CurrentWidgetID);
		Views.OpenWindow("W1");
		Heard();
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.OpCoincountChanged));
		Assert.Equal(["inner message", "One message", "widget message", "W1 OpCoincountChanged", "part message"], Heard());
	}

	[Fact]
	public void One_window_an_id_and_the_block_lies_right_under_the_newest_that_blocks()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1", [1]);
		Views.OpenWindow("W1", [2]);
		Assert.Equal(1, Views.windowsCount);
		Views.OpenWindow("W2");
		var block = Views.uiWindowBlock.Node;
		var window = Views.TryGetWindow<ProbeWindow>()!;
		Assert.True(block.Active);
		Assert.Equal(window.Node.Index - 1, block.Index);

		Heard();
		// Beside the windows only the block is hit.
		screens.Tap(new System.Numerics.Vector2(5));
		Assert.Equal(["W1 close", "part close"], Heard());
		Assert.False(block.Active);
		Views.CloseWindow("W2");
		Assert.Equal(["W2 close"], Heard());
	}

	[Fact]
	public void A_widget_is_made_once_and_known_until_it_is_destroyed()
	{
		Views.SwitchView("A/One");
		Heard();
		Views.ShowWidget("G");
		Views.CloseWidget("G");
		Assert.True(Views.IsWidgetShow("G"));
		Assert.False(Find("widget")!.ActiveInTree);
		Views.ShowWidget("G");
		Views.SwitchView("A/Two");
		Assert.True(Find("widget")!.ActiveInTree);
		Views.DestroyWidget("G");
		Assert.False(Views.IsWidgetShow("G"));
		Assert.Null(Find("widget"));
		Assert.Equal(["widget open ", "widget close", "widget resume ", "One close", "inner close", "Two open ", "widget close"], Heard());
	}

	[Theory]
	[InlineData("GameCore/GameSelectView", "Main/MainView")]
	[InlineData("A/Two", "A/Two")]
	[InlineData("A/Held", "A/Held")]
	public void The_back_key_leaves_some_views(string from, string to)
	{
		Views.SwitchView(from);
		screens.Press("Escape");
		Assert.Equal(to, Views.CurrentViewID);
	}

	[Fact]
	public void The_back_key_closes_the_top_window_first_and_asks_before_it_quits()
	{
		Views.SwitchView("Main/MainView");
		Views.OpenWindow("W1");
		Views.OpenCircleLoadingWindow();
		screens.Press("Escape");
		Assert.True(Views.IsWindowOpen("Win_CircleLoading"));
		Views.CloseCircleLoadingWindow();
		screens.Press("Escape");
		Assert.Equal(0, Views.windowsCount);
		screens.Press("Escape");
		Assert.True(Views.IsWindowOpen("ConfirmBox"));
		GameProgram.WantsQuit = false;
		screens.Wait(0.5f);
		screens.Tap("cancelBtn");
		Assert.True(GameProgram.WantsQuit);
		GameProgram.WantsQuit = false;
	}

	[Fact]
	public void Escape_in_a_field_ends_the_typing_and_leaves_the_window_open()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("W1");
		var field = Node.Create("Field", Find("W1(Clone)")).Add<InputField>();
		field.Focus();
		screens.Press("Escape");
		Assert.False(field.IsFocused);
		Assert.True(Views.IsWindowOpen("W1"));
		screens.Press("Escape");
		Assert.False(Views.IsWindowOpen("W1"));
	}

	[Fact]
	public void What_is_missing_is_logged_and_the_rest_goes_on()
	{
		Views.SwitchView("A/One");
		Views.OpenWindow("No/Such");
		Views.CloseWindow(null);
		Assert.Contains(screens.Log, l => l.EndsWith("are u sure window prefab path right?path is UIPrefab/Window/No/Such"));
		Assert.Contains(screens.Log, l => l.EndsWith("[ViewManager] error closing window. Window id is null"));
		Assert.Equal(0, Views.windowsCount);
	}
}
