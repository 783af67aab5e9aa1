using Engine;

namespace ZT4.Client;

/// <summary>The one button that pays an offer with a ticket of its own kind. It lies over the offer's button.</summary>
public static class RemoveAdsBox
{
	/// <summary>Nothing without such a ticket.</summary>
	public static void Init(Node attached, Action cb, SpecialAdTicketType t)
	{
	}

	public static void Show(bool show)
	{
	}

	public static void Release()
	{
	}
}
