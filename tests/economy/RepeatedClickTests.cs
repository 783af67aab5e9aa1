using Engine;
using Google.Protobuf;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Clicks on every button that can be reached in a few clicks, using a player who has all types of uncollected rewards. If a button sends a
/// request, clicking it again before the server responds must have no effect.
/// </summary>
public sealed class RepeatedClickTests : IDisposable
{
	/// <summary>Use long frames, so that the test finishes in time on slow computers.</summary>
	readonly GameUnderTest game = new("second-press") { FrameTime = 0.1f };
	readonly HashSet<string> visitedButtons = [];
	readonly List<string> faults = [];
	int requestingButtons;
	Server.Player savedPlayer = new();

	static ViewManager Views => ViewManager.Instance;

	static string CurrentScreen => Views.GetTopWindow()?.WindowId ?? Views.CurrentViewID;

	[Fact]
	public void Clicking_any_button_again_before_the_server_responds_has_no_effect()
	{
		game.RegisterWithEverything();
		game.OnServer(UncollectedRewardTests.AddAllRewards);
		game.Wait(1);
		game.OnServer((_, me) => savedPlayer = me.Player.Clone());

		Queue<string[]> pendingPaths = new([[], .. UncollectedRewardTests.RewardPages.Keys.Select(static page => new[] { page })]);
		while (pendingPaths.TryDequeue(out var clickPath))
			Explore(clickPath, pendingPaths);
		Nothing.In(faults);
		Assert.True(requestingButtons > 25, $"only {requestingButtons} of {visitedButtons.Count} buttons send a request");
	}

	void Explore(string[] clickPath, Queue<string[]> pendingPaths)
	{
		while (FollowPath(clickPath) && NextButton() is { } button)
		{
			var (screen, buttonId) = (CurrentScreen, ButtonId(button));
			visitedButtons.Add(buttonId);
			var beforeClick = CurrentInventory;
			game.Network.HoldsReplies = true;
			Press(button);
			var isVideoOpen = Views.IsWindowOpen(WindowID.Win_Video);
			if (isVideoOpen)
			{
				game.Until(() => !Views.IsWindowOpen(WindowID.Win_Video), "the end of the video");
				game.Wait(0.3);
			}
			var afterFirstClick = CurrentInventory;
			if (Inventory.Differences(beforeClick, afterFirstClick).Any())
			{
				requestingButtons++;
				PressAndCompare(screen, button, "again", afterFirstClick, () => Press(button));
				var afterSecondClick = CurrentInventory;
				if (Views.IsWindowOpen(WindowID.Win_CircleLoading))
					game.Wait(ViewManager.CIRCLE_LOADING_WAIT_TIME);
				// Open the page again and repeat the click. Don't do this with videos, because each one has its own reward, or with
				// matches, because players may start several.
				if (!isVideoOpen && !Views.CurrentViewID.StartsWith("GameCore/") && !game.Server.World.Matches.AnyRuns
					&& FollowPath(clickPath)
					&& game.FindClickables().Find(k => ButtonId(k) == buttonId) is { } sameButton)
					PressAndCompare(screen, sameButton, "later", afterSecondClick, () => Press(sameButton));
				RestorePlayer();
				continue;
			}
			game.Network.HoldsReplies = false;
			game.Wait(0.5);
			if (NextButton() != null && clickPath.Length < 4)
				pendingPaths.Enqueue([.. clickPath, buttonId]);
		}
	}

	void PressAndCompare(string screen, Node button, string clickDescription, Dictionary<string, long> before, Action press)
	{
		press();
		if (Inventory.Differences(before, CurrentInventory).ToList() is { Count: > 0 } differences)
			faults.Add($"{screen} {button.Name} {clickDescription}: {string.Join(' ', differences.Take(3))}");
	}

	void RestorePlayer()
	{
		game.OnServer((_, me) =>
		{
			foreach (var field in Server.Player.Descriptor.Fields.InDeclarationOrder())
				field.Accessor.Clear(me.Player);
			me.Player.MergeFrom(savedPlayer);
		});
		game.Network.HoldsReplies = false;
		Reconnect();
	}

	void Reconnect()
	{
		if (game.Server.World.Matches.AnyRuns)
			game.Restart();
		else
			game.Network.Disconnect();
		game.Wait(0.5);
		game.Until(() =>
		{
			// One of the buttons logs the player out.
			if (game.CanTap("GuestLoginButton"))
				game.Tap("GuestLoginButton");
			return game.ServerSession is { HasLoadedProfile: true } && Views.CurrentViewID == ViewID.MainView;
		}, "the hub");
		game.Wait(1);
		// After a restart during a match, the player reads that the match doesn't count. Rewards that they haven't seen appear afterwards.
		if (game.CanTap("alertBtn"))
			game.Tap("alertBtn");
		game.Wait(1.5);
		game.CloseGiftWindows();
	}

	/// <summary>Opens the hub and clicks on a series of buttons.</summary>
	/// <returns>False if one of the buttons no longer exists</returns>
	bool FollowPath(string[] clickPath)
	{
		if (game.Server.World.Matches.AnyRuns)
			Reconnect();
		Views.SwitchView(ViewID.MainView);
		game.Wait(0.5);
		Views.CloseAllWindow();
		game.Wait(0.3);
		game.CloseGiftWindows();
		foreach (var step in clickPath)
		{
			if (UncollectedRewardTests.RewardPages.TryGetValue(step, out var page))
			{
				page.Open(game);
				game.Wait(0.5);
				continue;
			}
			if (game.FindClickables().Find(k => ButtonId(k) == step) is not { } button)
				return false;
			Press(button);
			game.Wait(0.5);
		}
		return true;
	}

	/// <summary>
	/// Identifies a button by its path. For items in a list, the names of their visible children are added, so that items with the same
	/// functions are only tested once.
	/// </summary>
	static string ButtonId(Node button) => !button.Name.EndsWith("(Clone)") ? button.Path
		: $"{button.Path}: {string.Join(' ', button.Tree().Where(static n => n.ActiveInTree).Select(static n => n.Name).Distinct())}";

	Node? NextButton() => game.FindClickables().Find(button => !visitedButtons.Contains(ButtonId(button)));

	void Press(Node button)
	{
		if (button.Live() is { ActiveInTree: true })
			game.Touch(GameUnderTest.CenterOf(button));
		game.Wait(0.3);
	}

	Dictionary<string, long> CurrentInventory => Inventory.Of(game.Server.World, game.Server.World.Players[DataCenter.Instance.MyId]);

	public void Dispose() => game.Dispose();
}
