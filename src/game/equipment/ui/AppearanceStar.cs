using Engine;

namespace ZT4.Client;

/// <summary>Shows the rarity of an appearance item, such as a hairstyle, with up to three stars.</summary>
public sealed class AppearanceStar : Component
{
	public void SetStarCount(int count)
	{
		Node.Active = count != 0;
		for (var star = 1; star <= 3; star++)
			this.SetShown("StarImage" + star, star <= count || count < 0);
	}
}
