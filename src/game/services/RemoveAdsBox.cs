using Engine;

namespace ZT4.Client;

/// <summary>A button that lets the player use a special ad ticket instead of watching a video.
/// Each type of special ad ticket replaces the ads at one place in the game.</summary>
public sealed class RemoveAdsBox : Singleton<RemoveAdsBox>
{
	/// <summary>The button's text for each type of special ad ticket.</summary>
	static readonly string[] labels = ["TXT_Winning_Streak_Retain", Texts.CollectGifts, Texts.WinItBack, Texts.DoubleReward, Texts.DoubleReward, Texts.Open];

	Node? box;
	SpecialAdTicketType type;

	/// <summary>Whether the current window has a button for using a special ad ticket, visible or not.</summary>
	public static bool IsOpen => Instance.box.Live() != null;

	public static bool HasTicket(SpecialAdTicketType type) => AdsManager.Instance.SpecialAdTicketCount(type) is -1 or > 0;

	/// <summary>Shows the button if the player has this type of special ad ticket.</summary>
	public static void Init(Node attached, Action cb, SpecialAdTicketType t)
	{
		Instance.type = t;
		if (!HasTicket(t) || attached.Rect is not { } place)
			return;
		Release();
		var box = Instance.box = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/RemoveAdsButton")?.Copy(attached.Parent);
		if (box?.Get<Button>() is not { } button)
			return;
		box.Position = attached.Position;
		box.Rect!.Size = place.Size;
		box.Write("DescText", TextManager.Instance[labels[(int)t]]);
		if (box.Get<Image>("AdImage") is { } icon)
			AdsUtility.UpdateSpecialAdTicketIcon(icon, t);
		button.SetClick(() =>
		{
			AdsManager.Instance.RequestConsumeSpecialAdTicket(t);
			button.Interactable = false;
			cb();
		});
	}

	public static void Show(bool show)
	{
		if (Instance.box.Live() is { } box)
			box.Active = show && HasTicket(Instance.type);
	}

	public static void Release()
	{
		Instance.box.Live()?.Destroy();
		Instance.box = null;
	}
}
