using Engine;

namespace ZT4.Client;

// The scale at the screen's edge that shows how hard the swipe was.
public sealed partial class VC_Shooting7
{
	/// <summary>Kilometres an hour for a game unit per millisecond: the player reads twice the true speed.</summary>
	const float SpeedToKmh = 72;

	/// <summary>Width by height up to which the scale stands at the screen's edge.</summary>
	const float MaxAspectRatio = 1.8f;

	/// <summary>Share of the scale that the tag with the shot's speed covers to each side.</summary>
	const float LabelRange = 0.09f;

	/// <summary>The scale's numbers and where on it they stand.</summary>
	static readonly (string Name, float Place)[] ticks = [("Up", 0), ("Middle", 0.5f), ("Bottom", 1)];

	Slider? powerSlider;
	Image? powerFill;
	Node? kickBg, powerHint, powerVal;

	/// <summary>The fill's colours from weak to strong; without any it keeps its own.</summary>
	public Colour[] PowerLevelColors { get; set; } = [];

	float KmhOf(float factor) => SpeedToKmh * Ball.BallFactorToSpeed(factor);

	void FindPowerScale()
	{
		var scale = Node.FindChildRecursive("PowerSlider");
		powerSlider = scale?.Get<Slider>();
		powerFill = scale?.FindChildRecursive("Fill")?.Get<Image>();
		powerHint = scale?.FindChildRecursive("powerHint");
		kickBg = scale?.TryFind("Handle Slide Area/Bg");
		if (powerSlider != null)
		{
			powerSlider.Changed -= OnPowerValChanged;
			powerSlider.Changed += OnPowerValChanged;
		}
		ShowPowerHint(false);
		if (IsMine)
			ExplainPower();

		if (Node.Get<Text>("SpeedBallText") is { } target)
			target.Value = VC_OperateGuide2.maxSpeed.ToString();
		Show("SignImage", ViewOperateGuidBase.Round == 2);
		Show("RedCross", false);
	}

	// On a very wide screen nobody looks at its edge during a swipe.
	static void KeepNearBall(Node scale)
	{
		if (scale.Rect is { Parent: { } whole } rect)
			rect.SizeDelta = new(-MathF.Max(0, whole.Width - whole.Height * MaxAspectRatio), rect.SizeDelta.Y);
	}

	// The first swipes are told how to shoot, and then how power is made.
	void ExplainPower()
	{
		var times = Game.IsBeginner ? 0 : IsFirstMatch || Archive.GetGuidLevel() == GuidLevel.FirsMatch ? 4 : 0;
		if (hintPowerTime >= times)
			return;
		ShowHint(TextManager.Instance[hintPowerTime == 0 && IsFirstMatch ? Texts.HowToShoot : Texts.PowerHint]);
		hintPowerTime++;
	}

	/// <summary>Words below the ball, until the next shot.</summary>
	void ShowHint(string words)
	{
		if (powerHint?.GetBelow<Text>() is { } hint)
			hint.Value = words;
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

	/// <summary>A red bar tells why the ball went astray.</summary>
	void ShowOverhit(bool overhit)
	{
		if (powerFill.Live() is { } fill)
			fill.Sprite = Assets.Load<Sprite>(overhit ? "UI/kit/gauge-over" : "UI/kit/gauge-fill");
	}

	void PreparePowerScale()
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
			text.Value = KmhOf(factor).ToString("F1", TextManager.Instance.Numbers);
		foreach (var (name, place) in ticks)
			powerSlider!.Node.FindChildRecursive(name).SetShown(MathF.Abs(place - factor) > LabelRange);
	}

	void RefreshTicks()
	{
		if (powerSlider == null)
			return;
		foreach (var (name, place) in ticks)
			if (powerSlider.Node.Get<Text>(name) is { } text)
			{
				text.Value = $"{KmhOf(place):f0}";
				text.Node.Active = true;
			}
		if (Node.FindChildRecursive("SignImage") is not { } sign || Node.FindChildRecursive("UpImage") is not { } up || Node.FindChildRecursive("DownImage") is not { } down)
			return;
		float low = KmhOf(0), high = KmhOf(1), foot = down.LocalPosition.Y;
		var share = high > low ? (VC_OperateGuide2.maxSpeed - low) / (high - low) : 0;
		sign.LocalPosition = sign.LocalPosition with { Y = foot + (up.LocalPosition.Y - foot) * share };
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
