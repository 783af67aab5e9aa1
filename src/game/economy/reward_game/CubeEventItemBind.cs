using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A target in the target game, which shows the player's prize after a hit.</summary>
public sealed class CubeEventItemBind : Component
{
	const float PopTime = 0.35f;

	/// <summary>Whether the target's prize is visible.</summary>
	public bool isOnclick { get; private set; }

	public Button? Area { get; set; }

	public Node? Badge { get; set; }

	public Node? Prize { get; set; }

	public void Init(Action onClick)
	{
		isOnclick = false;
		Area?.SetClick(onClick);
		UseExtraGdCount(-1, 0);
		if (Prize != null)
			Prize.Active = false;
	}

	/// <summary>Shows the price of the next extra ball: diamonds, or a video if the number of diamonds is 0.</summary>
	/// <param name="extraGdCount">The position of the next extra ball in the price list, or -1 to hide the price</param>
	public void UseExtraGdCount(int extraGdCount, uint diamondCount)
	{
		if (Badge == null)
			return;
		Badge.Active = extraGdCount >= 0 && !isOnclick;
		GiftHelper.Show(Badge, "RewardImage", diamondCount > 0 ? "UI/Common/diamond" : "UI/Common/icon_ad");
		Badge.ReplaceText("NeedDiamondCount", diamondCount > 0 ? diamondCount.ToString(CultureInfo.CurrentCulture) : "");
		if (Badge.FindChildRecursive("RewardImage")?.Rect is { } icon)
			icon.AnchoredPosition = icon.AnchoredPosition with { X = diamondCount > 0 ? -22 : 0 };
	}

	public void SetHit()
	{
		isOnclick = true;
		if (Badge != null)
			Badge.Active = false;
		SetClickable(false);
	}

	/// <summary>Enables or disables clicks on the target.</summary>
	public void SetClickable(bool clickable)
	{
		if (Area != null)
			Area.Node.Active = clickable && !isOnclick;
	}

	/// <summary>Shows the prize that was hidden behind the target.</summary>
	/// <param name="won">
	/// True if the player has hit the target and won the prize. False if the game is over and only reveals the prize
	/// </param>
	public void ShowPrize(GetGameReward reward, bool won)
	{
		if (Prize == null)
			return;
		var look = GiftLook.Of(reward.RewardId, reward.RewardCount);
		GiftHelper.Show(Prize, "RewardImage", look.ImagePath);
		Prize.ReplaceText("RewardCountText", look.Count);
		if (Prize.Get<Image>() is { } background)
			background.Sprite = ResourceManager.Instance.Load<Sprite>(won ? "UI/kit/skill-gold" : "UI/kit/skill-off");
		Prize.Active = true;
		Prize.LocalScale = default;
		Tween.Scale(Prize, System.Numerics.Vector3.One, PopTime).With(Ease.Spring);
	}
}
