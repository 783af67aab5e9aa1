using Engine;

namespace ZT4.Client;

/// <summary>Moves a gleam across an image repeatedly to attract attention.</summary>
public sealed class UIFlowLight : Component
{
	const float DefaultSpeed = 10, DefaultPeriod = 4, DefaultPower = 3;

	static readonly Look shared = new();

	readonly Look own = new();
	Shine? light;
	bool inited;

	sealed class Look
	{
		public float Power = DefaultPower, Speed = DefaultSpeed, Saturation = 1, Scale;
		public Colour Color = Colour.White;
	}

	Look Now => UseUniformMat ? shared : own;

	public bool UseUniformMat { get; set; }

	/// <summary>The brightness of the gleam.</summary>
	public float power { get => Now.Power; set => Now.Power = value; }

	/// <summary>How often the gleam appears on the image.</summary>
	public float speed { get => Now.Speed; set => Now.Speed = value; }

	public Colour color { get => Now.Color; set => Now.Color = value; }

	public float scale { get => Now.Scale; set => SetScale(value); }

	public float startTime { get; set; } = 10;

	protected override void OnStarted()
	{
		if (!inited)
			Enable();
	}

	public void Enable()
	{
		inited = true;
		light ??= Node.GetOrAdd<Shine>();
		light.Enabled = true;
		Reset();
	}

	public void Disable()
	{
		inited = true;
		light ??= Get<Shine>();
		if (light != null)
			light.Enabled = false;
	}

	public void Reset()
	{
		if (light != null)
			light.Start = MathF.Min(Clock.RealNow, startTime);
	}

	public void SetScale(float scale)
	{
		if (scale is >= 0 and <= 0.99f)
			Now.Scale = scale;
	}

	protected override void OnLateUpdate()
	{
		if (light is not { Enabled: true })
			return;
		light.Period = DefaultPeriod * DefaultSpeed / MathF.Max(0.1f, speed);
		light.Width = 0.7f * (1 - scale);
		light.Gray = Math.Clamp(1 - Now.Saturation, 0, 1);
		light.Colour = color.WithAlpha(color.A * Math.Clamp(power / DefaultPower, 0, 1.6f));
	}
}
