using Engine;
using Google.Protobuf;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Goes from key to key through the whole game, as far as keys lead, with a player for whom everything waits. What a press asks of the
/// server is done once, also for who presses again while the answer is on its way.
/// </summary>
public sealed class SecondPressTests : IDisposable
{
	/// <summary>A slow machine draws less, and so gets farther.</summary>
	readonly GameUnderTest game = new("second-press") { FrameTime = 0.1f };
	readonly HashSet<string> pressed = [];
	readonly List<string> faults = [];
	int askers;
	Server.Player kept = new();

	static ViewManager Views => ViewManager.Instance;

	static string Screen => Views.GetTopWindow()?.WindowId ?? Views.CurrentViewID;

	[Fact]
	public void A_second_press_before_the_answer_changes_nothing()
	{
		game.RegisterWithEverything();
		game.OnServer(GivenTests.Owe);
		game.Wait(1);
		game.OnServer((_, me) => kept = me.Player.Clone());

		Queue<string[]> ways = new([[], .. GivenTests.PagesThatGive.Keys.Select(static page => new[] { page })]);
		while (ways.TryDequeue(out var way))
			Explore(way, ways);
		Nothing.In(faults);
		Assert.True(askers > 25, $"only {askers} of {pressed.Count} keys ask for anything");
	}

	void Explore(string[] way, Queue<string[]> ways)
	{
		while (Go(way) && NextKey() is { } key)
		{
			var (screen, path) = (Screen, Label(key));
			pressed.Add(path);
			var before = Owned;
			game.Network.HoldsReplies = true;
			Press(key);
			var film = Views.IsWindowOpen(WindowID.Win_Video);
			if (film)
			{
				game.Until(() => !Views.IsWindowOpen(WindowID.Win_Video), "the film's end");
				game.Wait(0.3);
			}
			var once = Owned;
			if (Belongings.Differences(before, once).Any())
			{
				askers++;
				Compare(screen, key, "again", once, () => Press(key));
				var twice = Owned;
				if (Views.IsWindowOpen(WindowID.Win_CircleLoading))
					game.Wait(ViewManager.CIRCLE_LOADING_WAIT_TIME);
				// Who has left the page presses it again. Another film brings another reward, and who leaves a match can begin another.
				if (!film && !Views.CurrentViewID.StartsWith("GameCore/") && Go(way) && game.Touchables().Find(k => Label(k) == path) is { } same)
					Compare(screen, same, "later", twice, () => Press(same));
				ForgetAll();
				continue;
			}
			game.Network.HoldsReplies = false;
			game.Wait(0.5);
			if (NextKey() != null && way.Length < 4)
				ways.Enqueue([.. way, path]);
		}
	}

	void Compare(string screen, Node key, string how, Dictionary<string, long> before, Action press)
	{
		press();
		if (Belongings.Differences(before, Owned).ToList() is { Count: > 0 } differences)
			faults.Add($"{screen} {key.Name} {how}: {string.Join(' ', differences.Take(3))}");
	}

	void ForgetAll()
	{
		game.OnServer((_, me) =>
		{
			foreach (var field in Server.Player.Descriptor.Fields.InDeclarationOrder())
				field.Accessor.Clear(me.Player);
			me.Player.MergeFrom(kept);
		});
		game.Network.HoldsReplies = false;
		ComeBack();
	}

	void ComeBack()
	{
		if (game.Server.World.Matches.AnyRuns)
			game.Restart();
		else
			game.Network.Disconnect();
		game.Wait(0.5);
		game.Until(() =>
		{
			// He may have logged out.
			if (game.CanTap("GuestLoginButton"))
				game.Tap("GuestLoginButton");
			return game.Link is { HasProfile: true } && Views.CurrentViewID == ViewID.MainView;
		}, "the hub");
		game.Wait(1);
	}

	/// <summary>Home, and from there key by key. False if they are not there any more.</summary>
	bool Go(string[] way)
	{
		if (game.Server.World.Matches.AnyRuns)
			ComeBack();
		Views.SwitchView(ViewID.MainView);
		game.Wait(0.5);
		Views.CloseAllWindow();
		game.Wait(0.3);
		game.PassGifts();
		foreach (var path in way)
		{
			if (GivenTests.PagesThatGive.TryGetValue(path, out var page))
			{
				page.Open(game);
				game.Wait(0.5);
				continue;
			}
			if (game.Touchables().Find(k => Label(k) == path) is not { } key)
				return false;
			Press(key);
			game.Wait(0.5);
		}
		return true;
	}

	/// <summary>Where it stands. Of the cells of a list those are alike with which the same can be done.</summary>
	static string Label(Node key) => !key.Name.EndsWith("(Clone)") ? key.Path
		: $"{key.Path}: {string.Join(' ', key.Tree().Where(static n => n.ActiveInTree).Select(static n => n.Name).Distinct())}";

	Node? NextKey() => game.Touchables().Find(key => !pressed.Contains(Label(key)));

	void Press(Node key)
	{
		if (key.Live() is { ActiveInTree: true })
			game.Touch(GameUnderTest.Middle(key));
		game.Wait(0.3);
	}

	Dictionary<string, long> Owned => Belongings.Of(game.Server.World, game.Server.World.Players[DataCenter.Instance.MyId]);

	public void Dispose() => game.Dispose();
}
