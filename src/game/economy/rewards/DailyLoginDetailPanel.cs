using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A pop-up that describes the reward for a day in the login calendar.</summary>
public sealed class DailyLoginDetailPanel
{
	const float VisibleTime = 2;

	static readonly Vector3 offset = new(0, 150, 0);

	Node? box;
	Timer? hideTimer;

	public void Init(Node root)
	{
		box = root.FindChildRecursive("DetailBox");
		Clean();
	}

	/// <param name="day">The day that the player has selected</param>
	public void ShowDetailBox(Node day, string text)
	{
		if (box == null)
			return;
		hideTimer?.Cancel();
		box.ReplaceText("Text", text);
		box.Active = true;
		box.Position = day.Position + offset * Canvas.Main!.Node.LocalScale;
		hideTimer = Timer.Register(VisibleTime, Clean, autoDestroyOwner: box.Get<Image>());
	}

	public void Clean()
	{
		hideTimer?.Cancel();
		if (box != null)
			box.Active = false;
	}
}
