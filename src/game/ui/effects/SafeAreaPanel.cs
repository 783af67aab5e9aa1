using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Keeps a panel inside the safe part of the screen.</summary>
public sealed class SafeAreaPanel : Component
{
	/// <summary>False lets it reach the right edge.</summary>
	public bool adpatRight { get; set; } = true;

	protected override void OnStarted()
	{
		var (safe, size, target) = (SafeAreaUtils.Get(), SafeAreaUtils.GetSize(), Node.Rect!);
		target.AnchorMin = new Vector2(safe.X, safe.Y) / size;
		target.AnchorMax = new Vector2(safe.X + safe.Z, safe.Y + safe.W) / size;
		if (!adpatRight)
			target.AnchorMax = target.AnchorMax with { X = 1 };
	}
}
