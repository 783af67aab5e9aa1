using System.Collections;
using System.Globalization;
using Base;
using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>
/// Turns rendered frames of any length into logic frames of a thirtieth of a second, and gives both to the match object.
/// It also starts the boot, chooses the quality of the picture and tidies up at the end.
/// </summary>
public sealed class Application : Component
{
	static int quality = -1;
	static string? buildTag, version;

	readonly List<uint> pings = new(1024);

	/// <summary>The one of the running game; null before it.</summary>
	public static Application Instance { get; private set; } = null!;

	/// <summary>What the content server's configuration file says.</summary>
	public static Dictionary<string, object> s_configInfo { get; set; } = [];

	/// <summary>What the version file said at the start.</summary>
	public static ServerInfo s_serverInfo { get; set; }

	/// <summary>Seconds not yet turned into logic frames.</summary>
	public float AccumilatedTime { get; private set; }

	/// <summary>While it pauses no logic frame runs, and none is made up for later.</summary>
	public ApplicationState ApplicationState { get; set; } = ApplicationState.Running;

	/// <summary>The boot has handed over: logic frames run.</summary>
	public bool Initial { get; set; }

	public DateTime StartTime { get; private set; }

	/// <summary>The screen's size in pixels.</summary>
	public static int width => Screen.Width;

	public static int height => Screen.Height;

	/// <summary>Height by width.</summary>
	public static float aspect => (float)height / width;

	protected override void OnCreated()
	{
		StartTime = TimeHelper.LocalTime;
		Instance = this;
		Time.Restart();
		Screen.Resized += FitScreen;
		FitScreen();
		quality = -1;
		SetGraphicsQuality(Archive.GetGraphicsQuality());
	}

	static void FitScreen() => Constants.CONTENT_SCALE = width * 320 < height * 480 ? width / 480f : height / 320f;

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
		if (ApplicationState == ApplicationState.Pause)
		{
			// Whoever is taught reads on while the match stands still, or leaves it.
			if (Game.Instance.IsBeginner)
				ViewManager.Instance.HandleKeys();
			return;
		}

		// A logic frame may stop the match: on a slow machine others of the same picture are still to come.
		for (AccumilatedTime += Clock.Delta; AccumilatedTime >= Time.DeltaTimeS && ApplicationState != ApplicationState.Pause; AccumilatedTime -= Time.DeltaTimeS)
		{
			using (LogicSteps.Next())
				// A fault in one frame is no reason to run that frame again and again.
				Fault.Guard(static () => Game.Instance.OnFixedUpdate(), "A logic frame");
			Time.Advance();
		}
		// What is left of the picture in which it stopped is not the match's time: the ball would be seen where it has not come to yet.
		AccumilatedTime %= Time.DeltaTimeS;
		LogicSteps.Blend = AccumilatedTime / Time.DeltaTimeS;
		Game.Instance.OnRenderUpdate();
	}

	protected override void OnFocus(bool focused)
	{
		if (Archive.GetLeagueReward() == 0)
			return;
		if (focused)
			Reminders.Instance.OnFocusGained();
		else
		{
			Reminders.Instance.OnFocusLost();
			ClickStatistics.Instance.ReportToServer();
		}
		// A film reports its own beginning and end.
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
		Screen.Resized -= FitScreen;
		if (Instance == this)
			Instance = null!;
	}

	/// <summary>How strong the machine is, judged by its memory and processors.</summary>
	public static HardwareQuality HardwareQuality() => (Device.MemoryMegabytes, Device.ProcessorMegahertz, Device.Processors) switch
	{
		( < 2049, _, _) or (_, < 1501, _) => ZT4.HardwareQuality.Low,
		( < 4000, _, _) or (_, < 1800, _) or (_, _, < 4) => ZT4.HardwareQuality.Middle,
		_ => ZT4.HardwareQuality.High,
	};

	/// <summary>1 low, 2 middle, 3 high.</summary>
	public static int GetGraphicsQuality() => quality != -1 ? quality : Archive.GetGraphicsQuality();

	public static void SetGraphicsQuality(int q)
	{
		if (q == quality)
			return;
		quality = q;
		Archive.SetGraphicsQuality(q);
		SpectatorManager.Instance.disableChance = SpectatorManager.GetDisableChance();
		Screen.RenderScale = RenderScale(HardwareQuality(), q);
		Screen.HighQuality = HardwareQuality() != ZT4.HardwareQuality.Low && q != 1;
	}

	/// <summary>Share of the window's pixels, along each side, that scenes are drawn with.</summary>
	static float RenderScale(HardwareQuality machine, int q) => (machine, q) switch
	{
		(ZT4.HardwareQuality.Low, 1) => 0.75f,
		(ZT4.HardwareQuality.Low, 2) => 0.8f,
		(ZT4.HardwareQuality.Middle, 1) => width < 1920 ? 0.8f : 0.75f,
		(ZT4.HardwareQuality.Middle, 2) => width < 1920 ? 0.9f : 0.8f,
		(ZT4.HardwareQuality.Middle, 3) => width < 1920 ? 1 : 0.9f,
		(ZT4.HardwareQuality.High, 1) => 0.8f,
		_ => 1,
	};

	/// <summary>Major, minor and patch of the program's version.</summary>
	public static string baseVersion => version ??= string.Join('.', Device.Version.Split('.')[..3]);

	/// <summary>Which build this is; part of the version file's address.</summary>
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
