using Engine;

namespace ZT4.Client;

/// <summary>
/// A button that lets the player skip a video with a special ad ticket. Each type of ticket is valid at one place in the game.
/// </summary>
public sealed class RemoveAdsBox : Singleton<RemoveAdsBox>
{
	/// <summary>
	/// The labels of the button that lets the player use a ticket to skip a video. Each type of ticket has its own label, in the order of
	/// SpecialAdTicketType.
	/// </summary>
	static readonly string[] labels =
		["TXT_Winning_Streak_Retain", Texts.CollectGifts, Texts.WinItBack, Texts.DoubleReward, Texts.DoubleReward, Texts.Open];

	Node? box;
	SpecialAdTicketType type;

	/// <summary>Whether the current window has a button that skips a video with a ticket. The button may still be hidden.</summary>
	public static bool IsOpen => Instance.box.Live() != null;

	public static bool HasTicket(SpecialAdTicketType type) => AdsManager.Instance.SpecialAdTicketCount(type) is -1 or > 0;

	/// <summary>Covers a video button with a button that uses a ticket instead, if the player has a ticket of the given type.</summary>
	public static void Init(Node attached, Action cb, SpecialAdTicketType ticketType)
	{
		Instance.type = ticketType;
		if (!HasTicket(ticketType) || attached.Rect is not { } rect)
			return;
		Release();
		var box = Instance.box = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/RemoveAdsButton")?.Copy(attached.Parent);
		if (box?.Get<Button>() is not { } button)
			return;
		box.Position = attached.Position;
		box.Rect!.Size = rect.Size;
		box.ReplaceText("DescText", TextManager.Instance[labels[(int)ticketType]]);
		if (box.Get<Image>("AdImage") is { } icon)
			AdsUtility.UpdateSpecialAdTicketIcon(icon, ticketType);
		button.SetClick(() =>
		{
			AdsManager.Instance.RequestConsumeSpecialAdTicket(ticketType);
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
