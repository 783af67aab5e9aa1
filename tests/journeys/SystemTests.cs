/*
 * Plays whole sessions of the game to check that sound, saved settings, error logging and the
 * daily reset survive restarts, damage and time. Each test creates its own GameUnderTest,
 * registers a player and drives the client with taps, waits and restarts. The results are then
 * read from the client's static state, such as Audio.Voices and DataCenter.Instance, or from the
 * files that it wrote.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Tests sounds, saved settings and error handling during the game.</summary>
public class SystemTests
{
	static string[] PlayingSounds(bool loops) => [.. Audio.Voices.Where(v => v.Playing && v.Loop == loops).Select(v => v.Clip.Name)];

	[Fact]
	public void Volume_settings_are_kept_after_a_restart()
	{
		using var game = new GameUnderTest("sound");
		game.Register("Ana");
		Assert.Equal(["bg_menu1"], PlayingSounds(loops: true));
		game.PlayUntil(() => FrameManager.Instance.InBattle, "the first round");
		Assert.Equal(["bg_hush"], PlayingSounds(loops: true));

		// The crowd's sounds must stop when the match ends, even if it ends because of a disconnect.
		game.RestartServer(pause: 1);
		// Confirm closes the dialog but returns false, so that waiting goes on until the hub's
		// MatchButton itself can be tapped.
		game.ContinueUntil(() => game.CanTap("MatchButton") || game.CanTap("confirmBtn") && Confirm(), "the hub");
		game.ToHub();
		for (var second = 0; second < 35; second++, game.Wait(1))
			Assert.DoesNotContain(PlayingSounds(loops: false), name => name.Contains("chant"));
		Assert.Equal(["bg_menu1"], PlayingSounds(loops: true));

		ViewManager.Instance.OpenWindow(WindowID.Win_Settings);
		// A chant must be playing before the crowd's volume is lowered, or the check for silence
		// below would prove nothing.
		SoundsManger.Instance.Play(SoundID.Bg_Chant1);
		game.Wait(1);
		game.Slide("MusicSlider", up: false);
		Assert.Empty(PlayingSounds(loops: true));
		game.Slide("CrowdSlider", up: false);
		Assert.Empty(PlayingSounds(loops: false));

		game.Restart();
		game.ToHub();
		Assert.Empty(Audio.Voices);
		ViewManager.Instance.OpenWindow(WindowID.Win_Settings);
		game.Wait(1);
		game.Slide("MusicSlider", up: true);
		Assert.Equal(["bg_menu1"], PlayingSounds(loops: true));

		bool Confirm()
		{
			game.Tap("confirmBtn");
			return false;
		}
	}

	[Fact]
	public void A_guest_account_is_not_lost_when_the_settings_file_is_damaged()
	{
		using var game = new GameUnderTest("damaged-settings");
		game.Register("Ana");
		var (key, id) = (Tool.GetDeviceID(), DataCenter.Instance.MyId);
		// The JSON breaks off inside a property name, so it can't be parsed. The same account must
		// still be found after the restart.
		File.WriteAllText(Path.Combine(SavedSettings.Folder, "settings.json"), "{\"devi");
		game.Restart();
		game.ToHub();
		Assert.Equal(id, DataCenter.Instance.MyId);

		// The search starts one folder higher to include the logs. Finding game.log first matters:
		// only then does the next check prove that the account key wasn't logged. The key may be
		// in the two settings files only.
		var files = Directory.GetFiles(Path.Combine(SavedSettings.Folder, ".."), "*", SearchOption.AllDirectories);
		Assert.Contains(files, file => file.EndsWith("game.log"));
		Assert.Equal(["settings.json", "settings.spare.json"],
			files.Where(file => !file.EndsWith(".lock") && File.ReadAllText(file).Contains(key)).Select(Path.GetFileName).Order());

		// If both settings files are damaged, the game must explain that the account is lost before the player registers again.
		foreach (var copy in Directory.GetFiles(SavedSettings.Folder, "settings*.json"))
			File.WriteAllText(copy, "");
		game.Restart();
		game.Until(() => game.CanTap("alertBtn"), "the message about the lost account key");
		game.SaveScreenshot("lost");
		game.Tap("alertBtn");
		game.Register("Bea");
	}

	/// <summary>A widget that throws an exception in every frame.</summary>
	sealed class Broken : Graphic, IHitFilter
	{
		public bool IsRaycastLocationValid(Vector3 world) => throw new InvalidOperationException("when hit");

		protected override void Draw(CanvasPainter painter) => throw new InvalidOperationException("when drawn");
	}

	[Fact]
	public void An_error_that_repeats_in_every_frame_is_logged_only_once()
	{
		using var game = new GameUnderTest("faults");
		game.Register("Ana");
		game.PlayUntil(() => FrameManager.Instance.InBattle, "the first round");
		var broken = Node.Create("Broken", Canvas.Main!.Node).Add<Broken>();
		(broken.RaycastTarget, broken.Node.Rect!.Size) = (true, new(9999));
		Connection.Instance.GetMessage += _ => throw new InvalidOperationException("when told");
		ZT4.Client.Timer.Register(1000, null, onUpdate: static _ => throw new InvalidOperationException("when updated"));
		LogicTickTaskManager.Instance.AddTask(new() { Task = ThrowAndRepeat });

		// Paint is called in the condition so that Draw throws on every check. Reaching the second
		// round shows that the match goes on despite the errors.
		game.Until(() => Canvas.Main.Paint().Count > 0 && Game.Instance.CurrentRound() > 1, "the second round", 200);
		// Each source throws its own word after "when". A repeated entry, or an error without such
		// a word, would make the lists differ.
		Assert.Equal(["drawn", "due", "hit", "told", "updated"], game.Errors.Select(e => Regex.Match(e, @"when (\w+)").Groups[1].Value).Order());

		static void ThrowAndRepeat()
		{
			// The task must add itself again before it throws, or the error would occur only once.
			LogicTickTaskManager.Instance.AddTask(new() { Task = ThrowAndRepeat, Duration = 1 });
			throw new InvalidOperationException("when due");
		}
	}

	[Fact]
	public void Rewarded_videos_are_available_again_after_midnight_without_a_restart()
	{
		using var game = new GameUnderTest("new-day");
		game.Register("Ana");
		var midnight = AdsManager.Instance.GetAdsNextResetTime(1);
		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(midnight - 5));
		game.ContinueUntil(() => Connection.Instance.IsConnected && game.CanTap("MatchButton"), "the hub before midnight");
		game.Until(() => AdsManager.Instance.GetAdsNextResetTime(1) > midnight, "the new videos after midnight");
	}
}
