using Engine;

namespace ZT4.Client;

/// <summary>A store page that only needs to be shown or hidden.</summary>
public sealed class StorePage : Component, IStoreView
{
	public StorePart Part { get; set; }

	public void OnOtherShow(StorePart part) => Show(Node, part == Part);

	/// <summary>Shows or hides a page. Hidden pages stay active, so that their countdowns continue.</summary>
	internal static void Show(Node page, bool shown)
	{
		var group = page.GetOrAdd<CanvasGroup>();
		if (shown && group.Alpha == 0)
			page.GetBelow<Entrance>()?.Play();
		group.Alpha = shown ? 1 : 0;
		group.BlocksRaycasts = shown;
	}
}
