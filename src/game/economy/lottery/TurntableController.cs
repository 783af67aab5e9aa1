using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A wheel with eight prizes. It turns until it is told where to stop, and then comes to rest there.</summary>
public sealed class TurntableController : Component
{
	public const int Sectors = 8;

	/// <summary>Degrees a second, and degrees between two prizes.</summary>
	const float Speed = 900, Step = 360f / Sectors;

	/// <summary>Whole turns before it stops.</summary>
	const int StopTurns = 3;

	/// <summary>Seconds between two changes of the lamps, at rest and while it turns.</summary>
	const float IdleBlinkTime = 0.25f, SpinBlinkTime = 0.08f;

	bool isSpinning;
	float angle;

	Node Face => Node.FindChildRecursive("Face")!;

	/// <param name="face">the picture below the prizes</param>
	public void SetPrizes(IEnumerable<LoteryItem> items, string face)
	{
		Face.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(face);
		foreach (var (place, item) in Face.Children.Zip(items))
		{
			var look = GiftLook.Of((uint)item.GlobalId, item.Count);
			GiftHelper.Show(place, "Icon", look.Picture);
			if (place.Get<Text>("Count") is { } count)
				count.Value = item.Count > 1 ? item.Count.ToString(CultureInfo.InvariantCulture) : "";
		}
	}

	public void Begin() => isSpinning = true;

	/// <param name="sector">from 0</param>
	public void Stop(int sector, Action stopped)
	{
		isSpinning = false;
		var from = angle;
		var way = StopTurns * 360 + (sector * Step - from % 360 + 360) % 360;
		// It begins as fast as the wheel turns, and is seen to move until it rests.
		Tween.Run(2 * way / Speed, t => Turn(from + way * (1 - MathF.Pow(1 - t, 2))), Node).OnDone(stopped);
	}

	protected override void OnUpdate()
	{
		if (isSpinning)
			Turn(angle + Speed * Clock.Delta);
		if (Node.FindChildRecursive("Blink") is { } lamps)
			lamps.Active = (int)(Clock.RealNow / (isSpinning ? SpinBlinkTime : IdleBlinkTime)) % 2 == 0;
	}

	/// <summary>Each line between two prizes bends the pointer.</summary>
	void Turn(float to)
	{
		angle = to;
		Face.LocalEuler = new(0, 0, to % 360);
		if (Node.FindChildRecursive("Pointer") is { } pointer)
			pointer.LocalEuler = new(0, 0, -14 * MathF.Max(0, 1 - (to + Step / 2) % Step / (Step * 0.45f)));
	}
}
