/*
 * Hands its settings to a Shine component when Enable runs, first at creation. Setting a property
 * later changes nothing on screen until Enable or SetPower is called.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Moves a gleam across an image repeatedly, starting when the image is created.</summary>
public sealed class UIFlowLight2 : Component
{
	Shine? shine;

	public float power { get; set; } = 3;

	public float speed { get; set; } = 10;

	public Colour color { get; set; } = Colour.White;

	public float scale { get; set; }

	protected override void OnCreated() => Enable();

	public void Enable()
	{
		shine ??= Node.GetOrAdd<Shine>();
		shine.Enabled = true;
		(shine.Period, shine.Width) = (40 / MathF.Max(0.1f, speed), 0.7f * (1 - scale));
		SetPower(power);
		Reset();
	}

	public void Disable()
	{
		if (shine != null)
			shine.Enabled = false;
	}

	/// <summary>
	/// Also applies the current colour. Before the first Enable it only stores the value, which
	/// Enable then passes on.
	/// </summary>
	public void SetPower(float power)
	{
		this.power = power;
		if (shine != null)
			shine.Colour = color.WithAlpha(color.A * Math.Clamp(power / 3, 0, 1.6f));
	}

	public void Reset()
	{
		if (shine != null)
			shine.Start = Clock.RealNow;
	}
}
