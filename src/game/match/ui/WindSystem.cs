using System.Numerics;
using Base;
using Engine;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>Stands a model of an arrow before the back camera, where a view has its marker "WindPos".</summary>
public sealed class WindSystem : Singleton<WindSystem>
{
	const float Depth = 3;

	Node? arrowObj;

	public void Fun()
	{
		if (World.Find("WindPos") is not { } windPos || Canvas.Main is not { } canvas
			|| CameraManager.Instance?.GetCamera(CameraType.Back3DCamera) is not { } camera
			|| Assets.Spawn("UIPrefab/MyArrow") is not { } arrow)
			return;
		arrowObj.Live()?.Destroy();
		arrowObj = arrow;
		arrow.LocalScale = new(0.5f);
		arrow.Forward = Vector3.Normalize(new(2, 0, -2));
		arrow.Position = camera.ScreenToWorld(new(canvas.WorldToScreen(windPos.Position), Depth));
	}
}
