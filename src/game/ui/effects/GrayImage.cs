using Engine;

namespace ZT4.Client;

/// <summary>Switches an image between colour and greyscale.</summary>
public sealed class GrayImage : Component
{
	public Image? image { get; set; }

	/// <summary>Whether the image is shown in greyscale.</summary>
	public bool On
	{
		get;
		set
		{
			field = value;
			if (image != null)
				image.Gray = value ? 1 : 0;
		}
	}

	protected override void OnCreated()
	{
		image ??= Get<Image>();
		if (On)
			SetGrayEnable(true);
	}

	public void SetGrayEnable(bool enabled) => On = enabled;
}
