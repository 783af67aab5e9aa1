using Engine;

namespace ZT4.Client;

/// <summary>A page of the store that doesn't need any code of its own.</summary>
public sealed class StorePage : Component, IStoreView
{
	public StorePart Part { get; set; }

	public void OnOtherShow(StorePart part) => Show(Node, part == Part);

	/// <summary>Shows or hides a store page, but keeps it active so that its countdowns continue.</summary>
	internal static void Show(Node page, bool shown)
	{
		var group = page.GetOrAdd<CanvasGroup>();
		if (shown && group.Alpha == 0)
			page.GetBelow<Entrance>()?.Play();
		group.Alpha = shown ? 1 : 0;
		group.BlocksRaycasts = shown;
	}
}
