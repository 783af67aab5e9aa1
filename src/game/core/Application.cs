using System.Collections;
using System.Globalization;
using Base;
using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>Runs the game's main loop, which updates the match 30 times per second at any frame rate.</summary>
public sealed class Application : Component
{
	/// <summary>
	/// How long another window must have the focus before the game pauses a match, in seconds. Some focus changes only last a moment, for
	/// example when the game switches to full-screen mode.
	/// </summary>
	const float PauseDelay = 0.3f;

	static int quality = -1;
	static string? buildTag, version;

	readonly List<uint> pings = new(1024);

	/// <summary>When the game's window lost the focus, or null if the player is using it.</summary>
	float? unfocusedSince;

	/// <summary>The running application, or null before the game has started.</summary>
	public static Application Instance { get; private set; } = null!;

	/// <summary>The settings from the content server's configuration file.</summary>
	public static Dictionary<string, object> s_configInfo { get; set; } = [];

	/// <summary>The server's version file, which is read when the game starts.</summary>
	public static ServerInfo s_serverInfo { get; set; }

	/// <summary>The time since the last logic frame, in seconds.</summary>
	public float AccumilatedTime { get; private set; }

	/// <summary>Whether the match is running or paused.</summary>
	public ApplicationState ApplicationState { get; set; } = ApplicationState.Running;

	/// <summary>Whether the boot process has finished. Logic frames only run after that.</summary>
	public bool Initial { get; set; }

	public DateTime StartTime { get; private set; }

	/// <summary>The width of the screen, in pixels.</summary>
	public static int width => Screen.Width;

	public static int height => Screen.Height;

	/// <summary>The screen's height divided by its width.</summary>
	public static float aspect => (float)height / width;

	protected override void OnCreated()
	{
		StartTime = TimeHelper.LocalTime;
		Instance = this;
		Time.Restart();
		Screen.Resized += UpdateContentScale;
		UpdateContentScale();
		quality = -1;
		SetGraphicsQuality(Archive.GetGraphicsQuality());
	}

	static void UpdateContentScale() => Constants.CONTENT_SCALE = width * 320 < height * 480 ? width / 480f : height / 320f;

	protected override void OnStarted() => StartRoutine(StartBoot());

	IEnumerator StartBoot()
	{
		yield return null;
		yield return null;
		SdkLogManager.LogLoadingEvent("StartGameBoot");
		GameBoot.Instance.Begin();
	}

	protected override void OnUpdate()
	{
		if (!Initial)
			return;
		Connection.Instance.KeepAlive();
		if (Connection.Instance is { IsActive: true, IsConnected: false })
			Resume();
		if (Clock.RealNow - unfocusedSince > PauseDelay)
			PauseUntilInput();
		if (ApplicationState == ApplicationState.Pause)
		{
			// Handle the keyboard even while the tutorial pauses the match, because the player continues the tutorial with a key.
			if (Game.Instance.IsBeginner)
				ViewManager.Instance.HandleKeys();
			return;
		}

		// Check before each logic frame whether the game is paused, because the previous frame may have paused it.
		for (AccumilatedTime += Clock.Delta;
			AccumilatedTime >= Time.DeltaTimeS && ApplicationState != ApplicationState.Pause;
			AccumilatedTime -= Time.DeltaTimeS)
		{
			using (LogicFrame.Next())
				// If a logic frame throws an exception, continue with the next one. Otherwise, the same frame would fail again and again.
				Fault.Guard(static () => Game.Instance.OnFixedUpdate(), "A logic frame");
			Time.Advance();
		}
		// If a logic frame has paused the game, skip the logic frames that were still due. Otherwise, the ball would be drawn too far along its
		// path.
		AccumilatedTime %= Time.DeltaTimeS;
		LogicFrame.Blend = AccumilatedTime / Time.DeltaTimeS;
		Game.Instance.OnRenderUpdate();
	}

	/// <summary>
	/// Pauses the match while the player uses another window. Call this in every frame, because some parts of a match can't be paused.
	/// </summary>
	void PauseUntilInput()
	{
		// Without a window manager, a window can receive input without getting the focus back.
		if (Pointer.Phase == PointerPhase.Began || Keys.Pressed.Count > 0)
			unfocusedSince = null;
		else
			ViewManager.Instance.PauseMatch();
	}

	/// <summary>Resumes a paused game after it has lost its connection, because it can't reconnect while it's paused.</summary>
	void Resume()
	{
		ApplicationState = ApplicationState.Running;
		if (Clock.Scale == 0)
			Clock.Scale = 1;
	}

	protected override void OnFocus(bool focused)
	{
		unfocusedSince = focused ? null : Clock.RealNow;
		if (Archive.GetLeagueReward() == 0)
			return;
		if (focused)
			Reminders.Instance.OnFocusGained();
		else
		{
			Reminders.Instance.OnFocusLost();
			ClickStatistics.Instance.ReportToServer();
		}
		// Tell the server when the game moves to the background or returns from it. Don't do this during a video, because the code that plays
		// videos has already told the server that the player is busy.
		if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_Video))
			AdsManager.Instance.RecordWatchVideo(!focused);
	}

	protected override void OnQuit()
	{
		Fault.Guard(static () => Connection.Instance.DisConnect(), "Closing the connection");
		GameConfigurations.Dispose();
		SimpleLog.Instance.Close();
	}

	protected override void OnDestroyed()
	{
		Screen.Resized -= UpdateContentScale;
		if (Instance == this)
			Instance = null!;
	}

	/// <summary>Rates the performance of this computer by its memory and processor.</summary>
	public static HardwareQuality HardwareQuality() => (Device.MemoryMegabytes, Device.ProcessorMegahertz, Device.Processors) switch
	{
		( < 2049, _, _) or (_, < 1501, _) => ZT4.HardwareQuality.Low,
		( < 4000, _, _) or (_, < 1800, _) or (_, _, < 4) => ZT4.HardwareQuality.Middle,
		_ => ZT4.HardwareQuality.High,
	};

	/// <summary>Returns the graphics quality: 1 is low, 2 is medium, 3 is high.</summary>
	public static int GetGraphicsQuality() => quality != -1 ? quality : Archive.GetGraphicsQuality();

	public static void SetGraphicsQuality(int level)
	{
		if (level == quality)
			return;
		quality = level;
		Archive.SetGraphicsQuality(level);
		SpectatorManager.Instance.disableChance = SpectatorManager.GetDisableChance();
		Screen.RenderScale = RenderScale(HardwareQuality(), level);
		Screen.HighQuality = HardwareQuality() != ZT4.HardwareQuality.Low && level != 1;
	}

	/// <summary>Returns the resolution of 3D scenes, relative to the window's resolution.</summary>
	static float RenderScale(HardwareQuality hardware, int level) => (hardware, level) switch
	{
		(ZT4.HardwareQuality.Low, 1) => 0.75f,
		(ZT4.HardwareQuality.Low, 2) => 0.8f,
		(ZT4.HardwareQuality.Middle, 1) => width < 1920 ? 0.8f : 0.75f,
		(ZT4.HardwareQuality.Middle, 2) => width < 1920 ? 0.9f : 0.8f,
		(ZT4.HardwareQuality.Middle, 3) => width < 1920 ? 1 : 0.9f,
		(ZT4.HardwareQuality.High, 1) => 0.8f,
		_ => 1,
	};

	/// <summary>The game's version: major, minor and patch number.</summary>
	public static string baseVersion => version ??= string.Join('.', Device.Version.Split('.')[..3]);

	/// <summary>The identifier of this build, which is part of the version file's URL.</summary>
	public static string BuildTag
	{
		get => buildTag ??= ResourceManager.Instance.Load<string>("build_tag")?.Trim() ?? "";
		set => buildTag = value;
	}

	public void SetPing(uint ms) => pings.Add(ms);

	public static bool TryGetConfigValue<T>(string key, out T? value)
	{
		var found = s_configInfo.TryGetValue(key, out var stored);
		value = found ? Convert<T>(stored!) : default;
		return found;
	}

	static T Convert<T>(object value) => value is T exact ? exact : (T)System.Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);

	public static void QuitGame() => GameProgram.WantsQuit = true;
}
