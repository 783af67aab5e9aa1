using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the icons, names and numbers of rewards.</summary>
public static class GiftHelper
{
	/// <summary>The suffix of the high-resolution versions of reward images.</summary>
	internal const string LargeSuffix = "_large";

	/// <param name="root">The node that shows the reward, with the children "CountText" and "IconImage"</param>
	public static void Update(Node root, Attachment datas)
	{
		var look = GiftLook.Of(datas);
		root.ReplaceText("CountText", look.Count);
		WriteName(root, look.Name);
		Show(root, "IconImage", look.ImagePath);
		if (root.TryFind("IconBg") != null)
			Show(root, "IconBg", look.BackgroundPath);
	}

	public static string GetSkillPackIcon(int id) => "UI/Icons/icon_skill_pack" + id switch { 3 => 1, 5 => 2, _ => 3 };

	internal static void WriteName(Node root, string name)
	{
		if (root.TryFind("NameText") != null)
			root.ReplaceText("NameText", name);
	}

	internal static void Show(Node root, string name, string? path)
	{
		if (root.Get<Image>(name) is not { } image)
			return;
		image.Sprite = string.IsNullOrEmpty(path) ? null : ResourceManager.Instance.Load<Sprite>(path);
		image.Node.Active = image.Sprite != null;
		EnlargeClosedChest(image);
	}

	// Enlarge images of closed chests, because they have empty space for the lid of an open chest.
	static void EnlargeClosedChest(Image image)
	{
		var isClosedChest = image.Sprite?.Name is { } name && name.Contains("Icon_Chest", StringComparison.Ordinal)
			&& name.EndsWith(LargeSuffix, StringComparison.Ordinal);
		image.Node.LocalScale = new(isClosedChest ? 1.7f : 1);
		image.Node.Rect!.Pivot = new(0.5f, isClosedChest ? 0.4f : 0.5f);
	}
}
