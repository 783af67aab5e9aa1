/*
 * Drives a Shine component from settings that OnLateUpdate copies to it, so a changed property
 * takes effect without a further call. The settings belong to this instance or, with
 * UseUniformMat, to one object that such instances share. Enable and Disable switch the Shine on
 * and off.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Moves a gleam across an image repeatedly to attract attention.</summary>
public sealed class UIFlowLight : Component
{
	const float DefaultSpeed = 10, DefaultPeriod = 4, DefaultPower = 3;

	static readonly Settings sharedSettings = new();

	readonly Settings ownSettings = new();
	Shine? shine;
	bool inited;

	sealed class Settings
	{
		public float Power = DefaultPower, Speed = DefaultSpeed, Saturation = 1, Scale;
		public Colour Color = Colour.White;
	}

	Settings CurrentSettings => UseUniformMat ? sharedSettings : ownSettings;

	public bool UseUniformMat { get; set; }

	/// <summary>The brightness of the gleam.</summary>
	public float power { get => CurrentSettings.Power; set => CurrentSettings.Power = value; }

	/// <summary>How often the gleam appears on the image.</summary>
	public float speed { get => CurrentSettings.Speed; set => CurrentSettings.Speed = value; }

	public Colour color { get => CurrentSettings.Color; set => CurrentSettings.Color = value; }

	public float scale { get => CurrentSettings.Scale; set => SetScale(value); }

	public float startTime { get; set; } = 10;

	protected override void OnStarted()
	{
		// An earlier call of Enable or Disable wins, so a gleam that was disabled before the start
		// stays off.
		if (!inited)
			Enable();
	}

	public void Enable()
	{
		inited = true;
		shine ??= Node.GetOrAdd<Shine>();
		shine.Enabled = true;
		Reset();
	}

	public void Disable()
	{
		inited = true;
		shine ??= Get<Shine>();
		if (shine != null)
			shine.Enabled = false;
	}

	public void Reset()
	{
		// With a start time of 10, a reset at 4 seconds gives 4, and one at 60 gives 10.
		if (shine != null)
			shine.Start = MathF.Min(Clock.RealNow, startTime);
	}

	public void SetScale(float scale)
	{
		// Other values are ignored; the upper limit keeps the width above 0.
		if (scale is >= 0 and <= 0.99f)
			CurrentSettings.Scale = scale;
	}

	protected override void OnLateUpdate()
	{
		if (shine is not { Enabled: true })
			return;
		// A speed of 20 halves the period to 2; the lower bound prevents a division by zero.
		shine.Period = DefaultPeriod * DefaultSpeed / MathF.Max(0.1f, speed);
		shine.Width = 0.7f * (1 - scale);
		shine.Gray = Math.Clamp(1 - CurrentSettings.Saturation, 0, 1);
		// Power 3 keeps the colour's own alpha, and values above 4.8 add nothing more.
		shine.Colour = color.WithAlpha(color.A * Math.Clamp(power / DefaultPower, 0, 1.6f));
	}
}
