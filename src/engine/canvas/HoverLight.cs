namespace Engine;

/// <summary>The highlight on a widget under the mouse. It removes itself after fading out.</summary>
sealed class HoverLight : Image
{
	const float Seconds = 0.1f;

	bool on;

	public static void Show(Node control, Sprite sprite, bool on, bool atOnce)
	{
		var light = control.Get<HoverLight>() ?? (on ? (HoverLight)control.Add(new HoverLight { Sprite = sprite, Alpha = 0 }) : null);
		if (light == null)
			return;
		light.on = on;
		if (!on && atOnce)
			light.Alpha = 0;
	}

	protected internal override void OnUpdate()
	{
		Alpha = Math.Clamp(Alpha + (on ? 1 : -1) * Clock.RealDelta / Seconds, 0, 1);
		if (!on && Alpha == 0)
			Destroy();
	}
}
