/*
 * Shows one of two child images at a time, with sprites that can be replaced before opening.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows one of two pictures.</summary>
public sealed class VC_Toggle : ViewComponetBase
{
	Image? noSeleted, seleted;

	public Sprite? seletedSprite { get; set; }

	public Sprite? noSeltedSprite { get; set; }

	/// <summary>
	/// Set this only after OnOpen, which finds both images; before that, the setter throws.
	/// </summary>
	[NoCopy]
	public bool Toggle
	{
		set
		{
			seleted!.Node.Active = value;
			noSeleted!.Node.Active = !value;
		}
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		(noSeleted, seleted) = (Node.Get<Image>("NoSeleted"), Node.Get<Image>("Seleted"));
		// A null sprite keeps the image's existing picture.
		if (seletedSprite != null)
			seleted!.Sprite = seletedSprite;
		if (noSeltedSprite != null)
			noSeleted!.Sprite = noSeltedSprite;
	}
}
