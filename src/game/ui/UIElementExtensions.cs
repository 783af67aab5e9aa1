using Engine;

namespace ZT4.Client;

/// <summary>Finds UI elements by name and changes them. If an element doesn't exist, this is logged and nothing changes.</summary>
static class UIElementExtensions
{
	/// <summary>Changes a text without showing or hiding it.</summary>
	public static void ReplaceText(this Node root, string name, string value)
	{
		if (root.Get<Text>(name) is { } text)
			text.Value = value;
	}

	/// <summary>Changes a text, and shows or hides it.</summary>
	public static void SetText(this Node root, string name, string value, bool show = true)
	{
		if (root.Get<Text>(name) is not { } text)
			return;
		text.Value = value;
		text.Node.Active = show;
	}

	/// <summary>Changes an image, or hides it if the path is empty.</summary>
	public static Image? SetSprite(this Node root, string name, string path)
	{
		if (root.Get<Image>(name) is not { } image)
			return null;
		image.Sprite = path.Length > 0 ? ResourceManager.Instance.Load<Sprite>(path) : null;
		image.Enabled = image.Sprite != null;
		return image;
	}

	public static void SetShown(this Node root, string name, bool show) => root.FindChildRecursive(name).SetShown(show);

	/// <summary>Shows or hides a UI element.</summary>
	public static void SetShown(this Node? part, bool show)
	{
		if (part.Live() is { } node)
			node.Active = show;
	}

	public static Button? SetButton(this Node root, string name, string? label, Action onClick)
	{
		if (root.Get<Button>(name) is not { } button)
			return null;
		if (label != null && button.Label is { } text)
			text.Value = label;
		button.SetClick(onClick);
		return button;
	}

	public static void ReplaceText(this Component part, string name, string value) => part.Node.ReplaceText(name, value);

	public static void SetText(this Component part, string name, string value, bool show = true) => part.Node.SetText(name, value, show);

	public static Image? SetSprite(this Component part, string name, string path) => part.Node.SetSprite(name, path);

	public static void SetShown(this Component part, string name, bool show) => part.Node.SetShown(name, show);

	public static Button? SetButton(this Component part, string name, string? label, Action onClick) =>
		part.Node.SetButton(name, label, onClick);

	/// <summary>Enables a button, and changes its colour and text.</summary>
	/// <param name="colour">The button's colour, as in the names of its images, such as "gold"</param>
	/// <param name="label">The button's new text, or null to keep the current one</param>
	public static void SetStyle(this Button button, string colour, string? label = null)
	{
		var isGold = colour == "gold";
		button.Shines = isGold;
		button.Interactable = true;
		button.PressedSprite = Assets.Load<Sprite>($"UI/kit/button-{colour}-l-pressed");
		if (button.Get<Image>() is { } image)
			image.Sprite = Assets.Load<Sprite>($"UI/kit/button-{colour}-l");
		if (button.Label is not { } text)
			return;
		(text.Colour, text.Outline) = (Styles.Colour(isGold ? "on-gold" : "white"), isGold ? Colour.Clear : Styles.Colour("outline 38%"));
		if (label != null)
			text.Value = label;
	}
}
