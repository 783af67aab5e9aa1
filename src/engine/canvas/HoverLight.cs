namespace Engine;

/// <summary>The highlight on a widget under the mouse. It removes itself after fading out.</summary>
sealed class HoverLight : Image
{
	const float FadeSeconds = 0.1f;

	bool isOn;

	public static void Show(Node control, Sprite sprite, bool isOn, bool immediately)
	{
		var light = control.Get<HoverLight>() ?? (isOn ? (HoverLight)control.Add(new HoverLight { Sprite = sprite, Alpha = 0 }) : null);
		if (light == null)
			return;
		light.isOn = isOn;
		if (!isOn && immediately)
			light.Alpha = 0;
	}

	protected internal override void OnUpdate()
	{
		Alpha = Math.Clamp(Alpha + (isOn ? 1 : -1) * Clock.RealDelta / FadeSeconds, 0, 1);
		if (!isOn && Alpha == 0)
			Destroy();
	}
}
