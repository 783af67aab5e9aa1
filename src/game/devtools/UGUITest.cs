using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A test object for developers. Writes a log message when the UI or the 3D scene detects a click on the object.</summary>
public sealed class UGUITest : Component, IPointerClick
{
	const float Far = 100, Ahead = 4;

	protected override void OnStarted()
	{
		if (CameraManager.Instance?.LotteryCamera is { } eye && Node.Child("buttan") is { } box)
			box.Position = eye.Node.Position + eye.Node.Forward * Ahead;
	}

	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began && CameraManager.Instance?.LotteryCamera is { Active: true } eye
			&& RayCast.First(eye.ScreenRay(Pointer.Position), Far) is { Node.Name: "buttan" })
			Log.Info("The box in front of the lottery's camera was clicked.");
	}

	public void PointerClick(PointerEvent e) => Log.Info("The test object was clicked.");
}
