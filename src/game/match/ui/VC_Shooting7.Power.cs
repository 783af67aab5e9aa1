using Engine;

namespace ZT4.Client;

// The power bar at the edge of the screen, which shows how hard the player shoots.
public sealed partial class VC_Shooting7
{
	/// <summary>
	/// The widest aspect ratio at which the power bar is at the edge of the screen. On wider screens, it's closer to the ball.
	/// </summary>
	const float MaxAspectRatio = 1.8f;

	/// <summary>
	/// The minimum distance between the shot's speed and any other number on the power bar, as a share of the bar's length. Closer numbers are
	/// hidden, because they would overlap the speed.
	/// </summary>
	const float MinLabelDistance = 0.09f;

	/// <summary>The names of the labels on the power bar, and their positions from 0 to 1.</summary>
	static readonly (string Name, float Position)[] ticks = [("Up", 0), ("Middle", 0.5f), ("Bottom", 1)];

	Slider? powerSlider;
	Image? powerFill;
	Node? kickBg, powerHint, powerVal;

	/// <summary>The colours of the power bar, from weak to strong. If empty, the colour doesn't change.</summary>
	public Colour[] PowerLevelColors { get; set; } = [];

	void FindPowerBar()
	{
		var bar = Node.FindChildRecursive("PowerSlider");
		powerSlider = bar?.Get<Slider>();
		powerFill = bar?.FindChildRecursive("Fill")?.Get<Image>();
		powerHint = bar?.FindChildRecursive("powerHint");
		kickBg = bar?.TryFind("Handle Slide Area/Bg");
		if (powerSlider != null)
		{
			powerSlider.Changed -= OnPowerValChanged;
			powerSlider.Changed += OnPowerValChanged;
		}
		ShowPowerHint(false);
		if (IsMine)
			ExplainPower();

		if (Node.Get<Text>("SpeedBallText") is { } speedText)
			speedText.Value = VC_OperateGuide2.maxSpeed.ToString();
		Show("SignImage", ViewOperateGuidBase.Round == 2);
		Show("RedCross", false);
	}

	// On very wide screens, moves the power bar closer to the ball. At the edge, players wouldn't notice it while they swipe.
	static void KeepNearBall(Node bar)
	{
		if (bar.Rect is { Parent: { } parent } rect)
			rect.SizeDelta = new(-MathF.Max(0, parent.Width - parent.Height * MaxAspectRatio), rect.SizeDelta.Y);
	}

	// Explains to new players first how to shoot, then how to control the power.
	void ExplainPower()
	{
		var maxHints = Game.IsBeginner ? 0 : IsFirstMatch || Archive.GetGuidLevel() == GuidLevel.FirsMatch ? 4 : 0;
		if (hintPowerTime >= maxHints)
			return;
		ShowHint(TextManager.Instance[hintPowerTime == 0 && IsFirstMatch ? Texts.HowToShoot : Texts.PowerHint]);
		hintPowerTime++;
	}

	/// <summary>Shows a hint below the ball until the next shot.</summary>
	void ShowHint(string text)
	{
		if (powerHint?.GetBelow<Text>() is { } hint)
			hint.Value = text;
		ShowPowerHint(true);
	}

	void ShowPowerHint(bool show)
	{
		if (powerHint.Live() != null)
			powerHint!.Active = show;
	}

	void ShowPower(bool show)
	{
		if (powerSlider.Live() != null)
			powerSlider!.Node.Active = show;
	}

	void ShowKickGround(bool show)
	{
		if (kickBg != null)
			kickBg.Active = show;
	}

	/// <summary>Shows the power bar in red if the shot was too powerful to be accurate.</summary>
	void ShowOverhit(bool overhit)
	{
		if (powerFill.Live() is { } fill)
			fill.Sprite = Assets.Load<Sprite>(overhit ? "UI/kit/gauge-over" : "UI/kit/gauge-fill");
	}

	void PreparePowerBar()
	{
		if (powerSlider == null)
			return;
		ShowOverhit(false);
		KeepNearBall(powerSlider.Node);
		powerVal = powerSlider.Node.FindChildRecursive("powerVal");
		if (powerVal != null)
			powerVal.Active = false;
		ShowKickGround(false);
		ShowPower(true);
		(powerSlider.Enabled, powerSlider.Interactable, powerSlider.Value) = (true, false, 0);
		RefreshTicks();
	}

	void ShowSpeed(float factor)
	{
		if (powerVal == null)
			return;
		powerVal.Active = true;
		if (powerVal.GetBelow<Text>() is { } text)
			text.Value = Ball.PowerToKmh(factor).ToString("F1", TextManager.Instance.Numbers);
		foreach (var (name, position) in ticks)
			powerSlider!.Node.FindChildRecursive(name).SetShown(MathF.Abs(position - factor) > MinLabelDistance);
	}

	void RefreshTicks()
	{
		if (powerSlider == null)
			return;
		foreach (var (name, position) in ticks)
			if (powerSlider.Node.Get<Text>(name) is { } text)
			{
				text.Value = $"{Ball.PowerToKmh(position):f0}";
				text.Node.Active = true;
			}
		if (Node.FindChildRecursive("SignImage") is not { } marker || Node.FindChildRecursive("UpImage") is not { } up
			|| Node.FindChildRecursive("DownImage") is not { } down)
			return;
		float minSpeed = Ball.PowerToKmh(0), maxSpeed = Ball.PowerToKmh(1), bottomY = down.LocalPosition.Y;
		var share = maxSpeed > minSpeed ? (VC_OperateGuide2.maxSpeed - minSpeed) / (maxSpeed - minSpeed) : 0;
		marker.LocalPosition = marker.LocalPosition with { Y = bottomY + (up.LocalPosition.Y - bottomY) * share };
	}

	void InstanceOnMyConfigChanged(string key, object? value)
	{
		if (key == "Att_BallSpeed_Max")
			RefreshTicks();
	}

	void OnPowerValChanged(float value)
	{
		var colours = PowerLevelColors;
		if (powerFill != null && value > 0 && colours.Length > 0)
			powerFill.Colour = colours[Math.Min((int)MathF.Ceiling(value * colours.Length) - 1, colours.Length - 1)];
	}
}
