using Engine;

namespace ZT4.Client;

/// <summary>Takes the colours out of an image, and lets them come back.</summary>
public sealed class GrayImage : Component
{
	/// <summary>The one on the same object unless the template says otherwise.</summary>
	public Image? image { get; set; }

	/// <summary>Gray now; in a template, from the start.</summary>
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
