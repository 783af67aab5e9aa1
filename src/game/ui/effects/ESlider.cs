/*
 * Shows a ratio as the width of one image relative to the image behind it, with a text and
 * optional sprites.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A progress bar with a text.</summary>
public sealed class ESlider : Component
{
	public Image? sliderBg { get; set; }

	public Image? slider { get; set; }

	public Text? numberText { get; set; }

	public void SetParams(float ratio, string text, string? bgPath = null, string? sliderPath = null)
	{
		Node.Active = true;
		UITools.SetTextOrNull(numberText, text);
		// A ratio of 0.25 on a background 200 wide gives 50, and 1.3 gives the full 200.
		slider!.Node.Rect!.Width = sliderBg!.Node.Rect!.Width * Math.Clamp(ratio, 0, 1);
		if (!string.IsNullOrEmpty(bgPath))
			sliderBg.Sprite = ResourceManager.Instance.Load<Sprite>(bgPath);
		if (!string.IsNullOrEmpty(sliderPath))
			slider.Sprite = ResourceManager.Instance.Load<Sprite>(sliderPath);
	}
}
