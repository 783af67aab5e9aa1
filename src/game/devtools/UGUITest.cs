using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A test object for developers. Writes a log message when the UI or the 3D scene detects a click on the object.</summary>
public sealed class UGUITest : Component, IPointerClick
{
	const float MaxClickDistance = 100, BoxDistance = 4;

	protected override void OnStarted()
	{
		if (CameraManager.Instance?.LotteryCamera is { } camera && Node.Child("buttan") is { } box)
			box.Position = camera.Node.Position + camera.Node.Forward * BoxDistance;
	}

	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began && CameraManager.Instance?.LotteryCamera is { Active: true } camera
			&& RayCast.First(camera.ScreenRay(Pointer.Position), MaxClickDistance) is { Node.Name: "buttan" })
			Log.Info("The box in front of the lottery's camera was clicked.");
	}

	public void PointerClick(PointerEvent e) => Log.Info("The test object was clicked.");
}
