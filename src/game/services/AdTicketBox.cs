using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A button that lets the player use an ad ticket instead of watching a video. Only one such button exists, so showing a new one removes
/// the previous one.
/// </summary>
public sealed class AdTicketBox : Singleton<AdTicketBox>
{
	Node? box;

	static int Tickets => DataCenter.Instance.Login.goodsData?.AdTicket ?? 0;

	public static bool HasTicket() => Tickets > 0;

	/// <summary>
	/// Adds a button with which the player can use an ad ticket instead of watching a video. Does nothing if they have no ticket.
	/// </summary>
	public static void Init(Node parent, Action cb)
	{
		if (!HasTicket())
			return;
		Release();
		var box = Instance.box = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/AdTicketButton")?.Copy(parent);
		if (box?.Get<Button>() is not { } button)
			return;
		box.ReplaceText("DescText", TextManager.Instance["TXT_UseAdTicket"]);
		ShowCount(box);
		button.SetClick(() =>
		{
			DataCenter.Instance.Login.RequestConsumeAdTicket();
			ShowCount(box);
			button.Interactable = false;
			cb();
		});
	}

	/// <summary>Updates the displayed number of ad tickets.</summary>
	public static void UpdateCount()
	{
		if (Instance.box.Live() is { } box)
			ShowCount(box);
	}

	static void ShowCount(Node box) => box.ReplaceText("CountText", Tickets.ToString(CultureInfo.CurrentCulture));

	public static void Show(bool show)
	{
		if (Instance.box.Live() is { } box)
			box.Active = show && HasTicket();
	}

	public static void Release()
	{
		Instance.box.Live()?.Destroy();
		Instance.box = null;
	}
}
