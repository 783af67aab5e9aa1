using Engine;

namespace ZT4.Client;

/// <summary>A card out of a chest, in the colour of its worth.</summary>
public sealed class ChestCard : Component
{
	public void Show(GiftLook look, string count)
	{
		this.SetPicture("Front", "UI/kit/card-" + look.Colour);
		GiftHelper.Show(Node, "IconBg", look.Ground);
		GiftHelper.Show(Node, "Icon", look.LargePicture);
		this.SetText("NameText", look.Name);
		// The card of a new thing tells its kind there instead.
		if (Node.TryFind("CountText") != null)
			this.SetText("CountText", count);
	}

	/// <summary>The back of a card that may be worth this much.</summary>
	public static Sprite? Back(string colour) => ResourceManager.Instance.Load<Sprite>(colour == "blue" ? "UI/kit/card-back" : "UI/kit/card-back-" + colour);
}
