using Engine;

namespace ZT4.Client;

/// <summary>Up to three stars for how rare a look is.</summary>
public sealed class AppearanceStar : Component
{
	public void SetStarCount(int count)
	{
		Node.Active = count != 0;
		for (var star = 1; star <= 3; star++)
			this.SetShown("StarImage" + star, star <= count || count < 0);
	}
}
