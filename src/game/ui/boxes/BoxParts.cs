using Engine;

namespace ZT4.Client;

/// <summary>Fills the named parts of small windows; a part that the template lacks is skipped.</summary>
static class BoxParts
{
	public static void SetText(this Component box, string name, string value, bool show = true)
	{
		if (box.Node.Get<Text>(name) is not { } text)
			return;
		text.Value = value;
		text.Node.Active = show;
	}

	/// <summary>Nothing shows for a picture that is missing.</summary>
	public static Image? SetPicture(this Component box, string name, string path)
	{
		if (box.Node.Get<Image>(name) is not { } image)
			return null;
		image.Sprite = path.Length > 0 ? ResourceManager.Instance.Load<Sprite>(path) : null;
		image.Enabled = image.Sprite != null;
		return image;
	}

	public static void SetShown(this Component box, string name, bool show)
	{
		if (box.Node.Find(name) is { } node)
			node.Active = show;
	}

	/// <param name="label">null keeps the template's</param>
	public static Button? SetButton(this Component box, string name, string? label, Action click)
	{
		if (box.Node.Get<Button>(name) is not { } button)
			return null;
		if (label != null && button.Label is { } text)
			text.Value = label;
		button.SetClick(click);
		return button;
	}
}
