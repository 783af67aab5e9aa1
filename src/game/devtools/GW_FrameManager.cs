using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A debug panel that controls the speed of a match, forces results and hides parts of the match.</summary>
public sealed class GW_FrameManager : WidgetBase
{
	const float MaxSpeed = 1000;

	const float SpeedTolerance = 0.1f;

	/// <summary>The lowest match speed at which the animations after each round are skipped, relative to the normal speed.</summary>
	const float MinSpeedToSkipResults = 2;

	/// <summary>
	/// If the match is stopped, the "+" button continues it at this speed, relative to the normal speed. If the match is running, the button
	/// doubles its speed.
	/// </summary>
	const float MinSpeed = 0.1f;

	InputField? currentSpeed;
	Text? currentFrame;
	GameResultCheatMode cheatMode;
	float currentFrameSpeed = 1;
	bool isBound;

	string SpeedText => currentFrameSpeed.ToString("F2", CultureInfo.InvariantCulture);

	static FrameManager Frames => FrameManager.Instance;

	static DebugViewManagaer Switches => DebugViewManagaer.Instance;

	public override void OnOpen(object?[] paras)
	{
		if (isBound)
			return;
		isBound = true;
		foreach (var node in Node.Tree())
			node.Layer = Layers.ReplayInditor;
		currentFrame = Node.Get<Text>("currentFrame");
		currentSpeed = Node.Get<InputField>("curSpeed");
		currentFrameSpeed = Frames.FrameSpeed;
		currentSpeed?.Bind(() => SpeedText, OnSpeedChanged);
		this.SetButton("SubSpeed", null, () => SetSpeed(Frames.FrameSpeed / 2));
		this.SetButton("AddSpeed", null, () => SetSpeed(Frames.FrameSpeed == 0 ? MinSpeed : Frames.FrameSpeed * 2));
		this.SetButton("Dump", null, Dump);
		if (Node.Get<Dropdown>("GameModeDropdown") is { } modes)
			modes.Changed += mode => cheatMode = (GameResultCheatMode)mode;
		Game.Instance.HookMsg += Instance_HookMsg;
		base.OnOpen([]);
		BindSwitches();
	}

	void BindSwitches()
	{
		Bind("ShowWind", Switches.ShowWind, static on => Switches.ShowWind = on);
		Bind("ShowPower", Switches.ShowPower, static on => Switches.ShowPower = on);
		Bind("ShowEmotion", Switches.ShowEmotion, static on => Switches.ShowEmotion = on);
		Bind("ShowStadium", Switches.ShowStadium, static on =>
		{
			Switches.ShowStadium = on;
			if (on)
				ShowViews();
		});
		Bind("ShowSlide", Switches.ShowSlide, static on => Switches.ShowSlide = on);
		Bind("ShowSkill", Switches.ShowSkill, static on =>
		{
			Switches.ShowSkill = on;
			foreach (var skills in ViewManager.Instance.CurrentVcs.OfType<VC_Skill>())
				skills.Actived = on;
		});

		void Bind(string name, bool isOn, Action<bool> change)
		{
			if (Node.FindChildRecursive("Bg")?.Get<Toggle>(name) is not { } toggle)
				return;
			toggle.IsOn = isOn;
			toggle.Changed += change;
		}
	}

	/// <summary>Shows the buttons and texts of a match again. The debug option that hides the stadium hides them, too.</summary>
	public static void ShowViews()
	{
		if (viewRoot.Live()?.Get<CanvasGroup>() is { } group)
			group.Alpha = 1;
	}

	bool OnSpeedChanged(string text)
	{
		if (ToolFields.ParseNumber(text) is not { } speed)
			return false;
		Frames.FrameSpeed = Math.Clamp(speed, 0, MaxSpeed);
		currentFrameSpeed = Frames.FrameSpeed;
		return true;
	}

	void SetSpeed(float speed)
	{
		Frames.FrameSpeed = Math.Min(speed, MaxSpeed);
		currentFrameSpeed = Frames.FrameSpeed;
		if (currentSpeed != null)
			currentSpeed.Value = SpeedText;
	}

	static void Dump()
	{
		if (SimpleLog.Instance.WriteRoundBuffer() is not { } file)
			MessageBox.ShowAlertBox("The match log is off, so nothing was written.");
		else
			Base.Log.Info($"Round written to {file}");
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (currentFrame != null)
			currentFrame.Value = Frames.FrameId.ToString(CultureInfo.InvariantCulture);
		if (MathF.Abs(Frames.FrameSpeed - currentFrameSpeed) > SpeedTolerance)
			Frames.FrameSpeed = currentFrameSpeed;
		if (Node.ActiveInTree)
			Node.ToFront();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.OpReadyForNextTurn && Actived && currentFrameSpeed >= MinSpeedToSkipResults)
			Game.Instance.SendExternalMsg(new SkipRoundResultAnimation());
	}

	/// <summary>
	/// For testing, changes the result that this client reports after a round, so that the local player always wins or always loses.
	/// </summary>
	void Instance_HookMsg(IMessage message)
	{
		if (cheatMode == GameResultCheatMode.Normal)
			return;
		var goal = Player.GetMyPlayer() is { IsShooter: true } == (cheatMode == GameResultCheatMode.AlwaysWin);
		if (message is ShootingResultMsg shot)
			shot.IsGoal = goal;
		else if (message is KeepingResultMsg save)
			save.IsGoal = goal;
	}

	public override void OnClose()
	{
		base.OnClose();
		Frames.FrameSpeed = 1;
	}

	protected override void OnDestroyed() => Game.Instance.HookMsg -= Instance_HookMsg;
}
