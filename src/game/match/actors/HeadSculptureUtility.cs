using System.Runtime.CompilerServices;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

public static class HeadSculptureUtility
{
	/// <summary>
	/// Stores which player's portrait an image should show. Until the portrait has been rendered, the image shows a placeholder.
	/// </summary>
	sealed class PortraitSlot(Texture? placeholder)
	{
		public Texture? Placeholder => placeholder;

		public uint Player { get; set; }
	}

	static readonly ConditionalWeakTable<RawImage, PortraitSlot> slots = [];

	/// <summary>
	/// Shows a player's portrait in an image as soon as it has been rendered. The image may belong to a reused list row, so an outdated
	/// portrait is ignored.
	/// </summary>
	public static void UpdateHeadSculpture(RawImage headImage, string headIcon, uint userId, EquipedAppearanceData? appearances)
	{
		var slot = slots.GetValue(headImage, static image => new(image.Texture));
		if (slot.Player != userId)
			(slot.Player, headImage.Texture) = (userId, slot.Placeholder);
		if (userId == DataCenter.Instance.MyId)
			Show(HeadSculpture.Instance?.myHeadRt);
		else if (appearances == null)
			Show(HeadSculpture.Instance?.GetHeadSculpture(userId));
		else
			SpritePool.Instance.SetHeadIcon(Show, headIcon, appearances);

		void Show(Texture? texture)
		{
			if (texture != null && !headImage.Gone && slot.Player == userId)
				headImage.Texture = texture;
		}
	}
}
