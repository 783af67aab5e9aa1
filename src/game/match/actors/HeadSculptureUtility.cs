using Engine;
using Zt4Proto;

namespace ZT4.Client;

public static class HeadSculptureUtility
{
	/// <summary>Shows a player's portrait in a picture on a screen, as soon as there is one.</summary>
	public static void UpdateHeadSculpture(RawImage headImage, string headIcon, uint userId, EquipedAppearanceData? appearances)
	{
		if (userId == DataCenter.Instance.MyId)
			Show(HeadSculpture.Instance?.myHeadRt);
		else if (appearances == null)
			Show(HeadSculpture.Instance?.GetHeadSculpture(userId));
		else
			SpritePool.Instance.SetHeadIcon(Show, headIcon, appearances);

		void Show(Texture? texture)
		{
			if (texture != null && !headImage.Gone)
				headImage.Texture = texture;
		}
	}
}
