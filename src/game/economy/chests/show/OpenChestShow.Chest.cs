/*
 * Drops the chest into view, rocks it until the player opens it, then opens it with sparks and
 * moves it aside for the cards. Play runs Appear first and OpenLid later, unless the animation is
 * skipped. Appear starts Rock as a separate coroutine, so the chest keeps rocking while Play waits
 * for the opened flag. Burst and ShowRemainingCards are also used while the rewards are revealed.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// Animates the chest.
partial class OpenChestShow
{
	const float FallTime = 0.45f, RockInterval = 1.5f, RockTime = 0.6f, RockAngle = 4, OpenTime = 0.35f;

	static readonly Vector2 sidePosition = new(-640, -250);

	const float SideScale = 0.5f;

	const float PackScale = 0.62f;

	Node Chest => Node.FindChildRecursive("ChestImage")!;

	void SetChestImage(string path) => Chest.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(path);

	IEnumerator Appear()
	{
		SetChestImage(isPack ? GiftHelper.GetSkillPackIcon((int)chestId) : look.Closed);
		// Read the resting position before the tween moves the chest. The height above it shrinks
		// quadratically: 900 at the start, 225 halfway, 0 at the end.
		var (chest, restPosition, scale) = (Chest, Chest.Rect!.AnchoredPosition, isPack ? PackScale : 1);
		Tween.Run(FallTime, t =>
		{
			chest.Rect!.AnchoredPosition = restPosition + new Vector2(0, 900 * (1 - t) * (1 - t));
			// Stretches the chest only in the last fifth of the fall, by up to 18% at t = 0.9.
			chest.LocalScale = new(scale, scale * (1 + 0.18f * MathF.Sin(Math.Max(0, t - 0.8f) * 5 * MathF.PI)), 1);
		}, chest);
		yield return Wait.Seconds(FallTime);
		this.SetShown("OpenButton", !isPack && !opened);
		if (!isPack)
			WindowStartCourtine(Rock());
	}

	/// <summary>Shakes the chest until the player opens it.</summary>
	IEnumerator Rock()
	{
		while (!opened && !_skipAnimation)
		{
			Tween.Run(RockTime, t =>
			{
				if (opened)
					return;
				// Two full swings that fade to 70%. At t = 0.125, swing is about 0.96, so the
				// chest tilts by 3.85 degrees and looks ajar.
				var swing = MathF.Sin(t * MathF.PI * 4) * (1 - t * 0.3f);
				Chest.LocalEuler = new(0, 0, RockAngle * swing);
				SetChestImage(MathF.Abs(swing) > 0.45f ? look.Ajar : look.Closed);
			}, Chest);
			yield return Wait.Seconds(RockInterval);
		}
	}

	IEnumerator OpenLid()
	{
		this.SetShown("OpenButton", false);
		this.SetShown("ChestNameText", false);
		var chest = Chest;
		Tween.KillAll(chest);
		// Opening can interrupt a swing, which would leave the chest tilted.
		chest.LocalEuler = Vector3.Zero;
		SetChestImage(look.Open);
		SoundsManger.Instance.Play(SoundID.trophy_open);
		Burst(chest.Rect!.AnchoredPosition, 16);
		chest.LocalScale = new(1.15f);
		Tween.Scale(chest, Vector3.One, OpenTime).With(Ease.Spring);
		yield return WaitOrTap(OpenTime + 0.2f);
		Tween.MoveAnchored(chest, sidePosition, OpenTime);
		Tween.Scale(chest, new(SideScale, SideScale, 1), OpenTime);
		ShowRemainingCards();
		yield return WaitOrTap(OpenTime);
	}

	void ShowRemainingCards()
	{
		this.SetText("RollCountText", $"{resTotalCount}");
		this.SetShown("RollCount", resTotalCount > 0);
	}

	/// <summary>Creates sparks that fly in all directions.</summary>
	void Burst(Vector2 from, int count)
	{
		if (Node.FindChildRecursive("Spark") is not { } template)
			return;
		for (var i = 0; i < count; i++)
		{
			var spark = template.Copy(template.Parent);
			spark.Active = true;
			var angle = i * MathF.Tau / count;
			// Varies the distance without random numbers: 320, 457 and 334 for the first three
			// sparks, and always below 580.
			var offset = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (320 + i * 137 % 260);
			Tween.Run(0.7f, t =>
			{
				spark.Rect!.AnchoredPosition = from + offset * (1 - (1 - t) * (1 - t));
				spark.LocalScale = new(MathF.Sin(t * MathF.PI));
			}, spark).OnDone(spark.Destroy);
		}
	}
}
