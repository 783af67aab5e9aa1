using Engine;

namespace ZT4.Client;

/// <summary>Lets a light run over an image again and again, to draw the eye to it.</summary>
public sealed class UIFlowLight : Component
{
	/// <summary>At the usual speed the light comes every four seconds.</summary>
	const float DefaultSpeed = 10, DefaultPeriod = 4, DefaultPower = 3;

	/// <summary>One that many share: changed for all at once.</summary>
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

	/// <summary>How bright; 3 is usual.</summary>
	public float power { get => Now.Power; set => Now.Power = value; }

	/// <summary>How often; 10 is usual.</summary>
	public float speed { get => Now.Speed; set => Now.Speed = value; }

	public Colour color { get => Now.Color; set => Now.Color = value; }

	/// <summary>Narrows the light, from 0 to 0.99.</summary>
	public float scale { get => Now.Scale; set => SetScale(value); }

	/// <summary>Seconds of real time; an image that shows later starts with the light already on its way.</summary>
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
		light.Colour = color.Fade(color.A * Math.Clamp(power / DefaultPower, 0, 1.6f));
	}
}
