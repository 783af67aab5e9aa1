using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A large animated text, such as "GOAL!". Good news bursts in, bad news sinks in.</summary>
public sealed class BigWord : Component, INeedRect
{
	const float BurstTime = 0.25f, ShakeTime = 0.2f, SinkTime = 0.5f;

	/// <summary>
	/// The scale at which a text with good news, such as "GOAL!", appears before it grows to its full size. If it started larger and shrank
	/// instead, it would cover the scene.
	/// </summary>
	const float InitialScale = 0.4f;

	/// <summary>How far the text shakes to each side, in canvas units.</summary>
	const float ShakeWidth = 14;

	public void Show(string text, bool isGoodNews)
	{
		foreach (var layer in Node.AllBelow<Text>())
			layer.Value = text;
		Tween.KillAll(Node);
		if (isGoodNews)
			BurstIn();
		else
			SinkIn();
	}

	void BurstIn()
	{
		var group = Node.GetOrAdd<CanvasGroup>();
		var position = Node.Rect!.AnchoredPosition;
		Node.LocalScale = new(InitialScale);
		group.Alpha = 0;
		Tween.Run(BurstTime, t =>
		{
			Node.LocalScale = new(InitialScale + (1 - InitialScale) * t);
			group.Alpha = Math.Min(1, t * 2);
		}, Node).With(Ease.Spring).OnDone(() => Tween.Run(ShakeTime, t =>
		{
			var offset = MathF.Sin(t * MathF.Tau * 3) * ShakeWidth * (1 - t);
			Node.Rect!.AnchoredPosition = position + new Vector2(offset, 0);
		}, Node).With(Ease.Linear));
	}

	void SinkIn()
	{
		var group = Node.GetOrAdd<CanvasGroup>();
		var position = Node.Rect!.AnchoredPosition;
		Node.LocalScale = Vector3.One;
		Tween.Run(SinkTime, t =>
		{
			Node.Rect!.AnchoredPosition = position + new Vector2(0, 60 * (1 - t));
			group.Alpha = t;
		}, Node);
	}
}
