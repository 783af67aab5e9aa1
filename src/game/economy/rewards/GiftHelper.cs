using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Draws rewards into the cells of packs, tasks and streaks.</summary>
public static class GiftHelper
{
	/// <summary>Ends the names of pictures for large places.</summary>
	internal const string LargePicture = "_large";

	/// <param name="root">has "CountText" and "IconImage"; "NameText" and "IconBg" where they fit</param>
	public static void Update(Node root, Attachment datas)
	{
		var look = GiftLook.Of(datas);
		root.Write("CountText", look.Count);
		WriteName(root, look.Name);
		Show(root, "IconImage", look.Picture);
		if (root.TryFind("IconBg") != null)
			Show(root, "IconBg", look.Ground);
	}

	public static string GetSkillPackIcon(int id) => "UI/Icons/icon_skill_pack" + id switch { 3 => 1, 5 => 2, _ => 3 };

	/// <summary>Small cells have no room for a name.</summary>
	internal static void WriteName(Node root, string name)
	{
		if (root.TryFind("NameText") != null)
			root.Write("NameText", name);
	}

	/// <summary>A place without a picture is hidden.</summary>
	internal static void Show(Node root, string name, string? picture)
	{
		if (root.Get<Image>(name) is not { } image)
			return;
		image.Sprite = string.IsNullOrEmpty(picture) ? null : ResourceManager.Instance.Load<Sprite>(picture);
		image.Node.Active = image.Sprite != null;
		FillPlace(image);
	}

	// The renders of chests leave room above for an open lid.
	static void FillPlace(Image image)
	{
		var closedChest = image.Sprite?.Name is { } name && name.Contains("Icon_Chest", StringComparison.Ordinal) && name.EndsWith(LargePicture, StringComparison.Ordinal);
		image.Node.LocalScale = new(closedChest ? 1.7f : 1);
		image.Node.Rect!.Pivot = new(0.5f, closedChest ? 0.4f : 0.5f);
	}
}
