using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Draws the players' portraits, each into a picture of its own, and keeps them.</summary>
public sealed class HeadSculpture : Component
{
	/// <summary>Null before the scene stands.</summary>
	public static HeadSculpture? Instance { get; private set; }

	public RenderTexture myHeadRt { get; } = new(256, 256) { Name = "myHeadRt" };

	public RenderTexture oppHeadRt { get; } = new(256, 256) { Name = "oppHeadRt" };

	protected override void OnCreated() => Instance = this;

	public void CaptureMyPlayerHead()
	{
	}

	public void CaptureOppPlayerHead(EquipedAppearanceData data)
	{
	}
}
