using Engine;

namespace ZT4.Client;

/// <summary>The one button that pays an offer with a ticket instead of a film. It moves to where it is offered.</summary>
public static class AdTicketBox
{
	/// <summary>Nothing without a ticket.</summary>
	public static void Init(Node parent, Action cb)
	{
	}

	public static void Show(bool show)
	{
	}

	public static void Release()
	{
	}
}
