using Engine;

namespace ZT4.Client;

/// <summary>Moves a gleam across an image repeatedly, starting when the image is created.</summary>
public sealed class UIFlowLight2 : Component
{
	Shine? light;

	public float power { get; set; } = 3;

	public float speed { get; set; } = 10;

	public Colour color { get; set; } = Colour.White;

	public float scale { get; set; }

	protected override void OnCreated() => Enable();

	public void Enable()
	{
		light ??= Node.GetOrAdd<Shine>();
		light.Enabled = true;
		(light.Period, light.Width) = (40 / MathF.Max(0.1f, speed), 0.7f * (1 - scale));
		SetPower(power);
		Reset();
	}

	public void Disable()
	{
		if (light != null)
			light.Enabled = false;
	}

	public void SetPower(float power)
	{
		this.power = power;
		if (light != null)
			light.Colour = color.WithAlpha(color.A * Math.Clamp(power / 3, 0, 1.6f));
	}

	public void Reset()
	{
		if (light != null)
			light.Start = Clock.RealNow;
	}
}
