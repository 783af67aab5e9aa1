using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A lucky wheel with eight prizes. After Begin(), it spins until Stop() is called with the server's result.</summary>
public sealed class TurntableController : Component
{
	public const int SectorCount = 8;

	/// <summary>How fast the lucky wheel spins, in degrees per second.</summary>
	const float Speed = 900;

	/// <summary>The angle between two prizes on the lucky wheel, in degrees.</summary>
	const float SectorAngle = 360f / SectorCount;

	const int StopTurns = 3;

	const float IdleBlinkTime = 0.25f, SpinBlinkTime = 0.08f;

	bool isSpinning;
	float angle;

	Node Face => Node.FindChildRecursive("Face")!;

	/// <param name="facePath">The path of the wheel's background image</param>
	public void SetPrizes(IEnumerable<LoteryItem> items, string facePath)
	{
		Face.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(facePath);
		foreach (var (slot, item) in Face.Children.Zip(items))
		{
			var look = GiftLook.Of((uint)item.GlobalId, item.Count);
			GiftHelper.Show(slot, "Icon", look.ImagePath);
			if (slot.Get<Text>("Count") is { } count)
				count.Value = item.Count > 1 ? item.Count.ToString(CultureInfo.InvariantCulture) : "";
		}
	}

	public void Begin() => isSpinning = true;

	/// <summary>Slows the lucky wheel down until it stops at the prize that the server has chosen.</summary>
	public void Stop(int sector, Action onStopped)
	{
		isSpinning = false;
		var startAngle = angle;
		var rotation = StopTurns * 360 + (sector * SectorAngle - startAngle % 360 + 360) % 360;
		// Choose the duration so that the lucky wheel's speed doesn't change suddenly when it starts to slow down.
		Tween.Run(2 * rotation / Speed, t => Turn(startAngle + rotation * (1 - MathF.Pow(1 - t, 2))), Node).OnDone(onStopped);
	}

	protected override void OnUpdate()
	{
		if (isSpinning)
			Turn(angle + Speed * Clock.Delta);
		if (Node.FindChildRecursive("Blink") is { } lights)
			lights.Active = (int)(Clock.RealNow / (isSpinning ? SpinBlinkTime : IdleBlinkTime)) % 2 == 0;
	}

	void Turn(float to)
	{
		angle = to;
		Face.LocalEuler = new(0, 0, to % 360);
		// Tilt the lucky wheel's pointer whenever the border between two prizes passes it, as if the wheel pushed it aside.
		if (Node.FindChildRecursive("Pointer") is { } pointer)
			pointer.LocalEuler = new(0, 0, -14 * MathF.Max(0, 1 - (to + SectorAngle / 2) % SectorAngle / (SectorAngle * 0.45f)));
	}
}
