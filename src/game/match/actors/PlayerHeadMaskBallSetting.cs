using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Adds a collider to the keeper's hair, so that the game detects when the hair hides the ball from the camera.</summary>
public sealed class PlayerHeadMaskBallSetting : Component
{
	const float HalfThickness = 0.005f;

	/// <summary>The position of the hair's collider, relative to the centre of the hair, in metres.</summary>
	static readonly Vector3 offset = new(0, -0.56f, -0.29f);

	Node? Hair => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyHair, Node) is { Children: [var hair, ..] } ? hair : null;

	public void SetHairBox()
	{
		if (Hair is not { } hair || hair.GetBelow<MeshRenderer>() is not { } renderer)
			return;
		hair.Layer = Layers.TransparentFX;
		var bounds = renderer.WorldBounds;
		AddCollider(new() { Center = hair.ToLocal(bounds.Center) + offset, Extends = new(bounds.Size.X / 2, HalfThickness, bounds.Size.Z / 2) });
	}

	public void AddCollider(Box hairBox)
	{
		if (Hair?.GetOrAdd<Collider>() is not { } collider)
			return;
		collider.Center = hairBox.Center;
		collider.Size = hairBox.Extends * 2;
	}

	public void ResetKeeperHair()
	{
		if (Hair is { } hair)
			hair.Layer = "Default";
		Player.GetKeeper()?.SetTransparent(1);
	}
}
