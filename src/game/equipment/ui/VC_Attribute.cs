/*
 * Draws an attribute as text plus bars whose widths are shares of one full width, measured once on
 * creation. The SetValue overloads build on each other: the shortest hides the extra bars and sets
 * the value, and the others then add a maximum or an animation.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows an attribute with its name, its value and a bar.</summary>
public sealed class VC_Attribute : Component
{
	float bg_width;

	public Text? attrNameText { get; set; }

	public Text? valueText { get; set; }

	public Node? sliderRectTF { get; set; }

	public Node? valueRectTF { get; set; }

	public Node? maxRectTF { get; set; }

	public Node? increasedRectTF { get; set; }

	public string attrName { get; set; } = "";

	public bool showMax { set => maxRectTF.SetShown(value); }

	public bool showIncreated { set => increasedRectTF.SetShown(value); }

	protected override void OnCreated()
	{
		// Measured before any bar is filled, since it is the width that a share of 1 stands for.
		bg_width = sliderRectTF?.Rect!.Width ?? 0;
		UITools.SetTextOrNull(attrNameText, attrName);
		Fill(valueRectTF, 0);
		Fill(maxRectTF, 0);
		this.SetShown("UpText", false);
	}

	void Fill(Node? bar, float share)
	{
		// With a full width of 200, a share of 0.5 gives 100, and 1.3 is clamped to give 200.
		if (bar?.Rect is { } rect)
			rect.Width = Math.Clamp(share, 0, 1) * bg_width;
	}

	public void SetValue(float value, float slider, string? name)
	{
		showMax = showIncreated = false;
		// At most one decimal is shown: 12.34 becomes 12.3, and 12 stays 12.
		UITools.SetTextOrNull(valueText, value.ToString("0.#", TextManager.Instance.Numbers));
		Fill(valueRectTF, slider);
		if (name != null)
			UITools.SetTextOrNull(attrNameText, name);
	}

	public void SetValue(float value, float slider, float maxSlide, string? name, bool blackText)
	{
		// Must come before showMax is set, because this overload hides the maximum bar.
		SetValue(value, slider, name);
		showMax = true;
		Fill(maxRectTF, maxSlide);
		if (blackText)
			foreach (var text in new[] { attrNameText, valueText })
				if (text != null)
					text.Colour = Colour.Black;
	}

	/// <summary>Animates the attribute's bar, then shows how much the value has increased.</summary>
	public void SetValueFromStart(float value, string addValue, float startSlider, float slider, float durationTime, string? name, Action? onComplete)
	{
		SetValue(value, slider, name);
		this.SetShown("UpText", false);
		if (valueRectTF?.Rect is not { } bar)
			return;
		// SetValue has just given the bar its final width, which is read here before the animation
		// overwrites it.
		var endWidth = bar.Width;
		bar.Width = startSlider;
		Tween.Value(startSlider, endWidth, durationTime, w => bar.Width = w, Node).OnDone(() =>
		{
			onComplete?.Invoke();
			this.SetText("UpText", addValue);
		});
	}
}
