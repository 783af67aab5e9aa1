using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A stadium in the list of all stadiums.</summary>
public sealed class VC_Stadium : StadiumCard
{
	const float MaxShrink = 0.2f, MaxShade = 0.5f, FadeTime = 1, ShakeTime = 0.5f, ShakeAngle = 18;

	StadiumItem stadium = new();

	public uint Id => stadium.Id;

	public Button EnterButton => Node.Get<Button>("StadiumEnterButton")!;

	public void SetStadiumInfo(StadiumItem stadium, Action onChosen)
	{
		this.stadium = stadium;
		ShowStadium(stadium, "StadiumEnterButton");
		ShowSelection();
		EnterButton.SetClick(onChosen);
		var mask = Node.Get<Image>("MaskImage")!;
		mask.RaycastTarget = true;
		var button = mask.Node.GetOrAdd<Button>();
		(button.Sink, button.Shrink) = (0, 1);
		button.SetClick(ShakeLock);
	}

	public void ShowRequirements() => ShowRequirements(stadium);

	void ShakeLock()
	{
		var lockIcon = Node.FindChildRecursive("Lock")!;
		Tween.KillAll(lockIcon);
		Tween.Run(ShakeTime, t => lockIcon.LocalEuler = new(0, 0, ShakeAngle * MathF.Sin(t * 3 * MathF.Tau) * (1 - t)), lockIcon);
	}

	public void ShowSelection() => Node.FindChildRecursive("Bg_Selection")!.Active = StadiumManager.Instance.SelectedStadiumId == Id;

	/// <param name="distance">The distance from the centre of the screen, where 1 is the distance between two stadium cards</param>
	public void SetDistance(float distance)
	{
		distance = Math.Min(distance, 1);
		Node.FindChildRecursive("Card")!.LocalScale = new(1 - MaxShrink * distance);
		Node.Get<Image>("Shade")!.Alpha = MaxShade * distance;
		EnterButton.Interactable = distance < 0.5f;
	}

	/// <summary>Shows a new stadium as locked. Call <see cref="FadeOutLock"/> to unlock it with an animation.</summary>
	public void ShowLocked()
	{
		Node.FindChildRecursive("Lock")!.Active = Node.FindChildRecursive("MaskImage")!.Active = true;
		EnterButton.Node.Active = false;
	}

	public void FadeOutLock()
	{
		Tween.Fade(Node.Get<Image>("Lock")!, 0, FadeTime);
		Tween.Fade(Node.Get<Image>("MaskImage")!, 0, FadeTime).OnDone(() => EnterButton.Node.Active = true);
	}
}
