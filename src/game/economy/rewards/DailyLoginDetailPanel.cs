using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A pop-up that describes the reward for a day in the login calendar.</summary>
public sealed class DailyLoginDetailPanel
{
	const float VisibleTime = 2;

	static readonly Vector3 offset = new(0, 150, 0);

	Node? box;
	Timer? hide;

	public void Init(Node root)
	{
		box = root.FindChildRecursive("DetailBox");
		Clean();
	}

	/// <param name="root">The day that the player has selected</param>
	public void ShowDetailBox(Node root, string text)
	{
		if (box == null)
			return;
		hide?.Cancel();
		box.ReplaceText("Text", text);
		box.Active = true;
		box.Position = root.Position + offset * Canvas.Main!.Node.LocalScale;
		hide = Timer.Register(VisibleTime, Clean, autoDestroyOwner: box.Get<Image>());
	}

	public void Clean()
	{
		hide?.Cancel();
		if (box != null)
			box.Active = false;
	}
}
