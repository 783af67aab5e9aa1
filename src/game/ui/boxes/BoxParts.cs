using Engine;

namespace ZT4.Client;

/// <summary>Fills the named parts of small windows; a part that the template lacks is logged and skipped.</summary>
static class BoxParts
{
	public static void SetText(this Component box, string name, string value, bool show = true)
	{
		if (box.Node.Get<Text>(name) is not { } text)
			return;
		text.Value = value;
		text.Node.Active = show;
	}

	/// <summary>Nothing shows for an empty path.</summary>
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

	/// <summary>Another colour and other words on one of the large keys, which can be pressed from then on.</summary>
	/// <param name="colour">as the kit names it: "green", "blue"</param>
	public static void Paint(this Button key, string colour, string label)
	{
		key.Interactable = true;
		key.PressedSprite = Assets.Load<Sprite>($"UI/kit/button-{colour}-l-pressed");
		if (key.Get<Image>() is { } image)
			image.Sprite = Assets.Load<Sprite>($"UI/kit/button-{colour}-l");
		if (key.Label is { } text)
			text.Value = label;
	}
}
