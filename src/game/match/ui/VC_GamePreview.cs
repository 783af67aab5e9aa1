using System.Numerics;
using Engine;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>Shows both players at the goal while the camera passes between two points.</summary>
public sealed class VC_GamePreview : ViewComponetBase
{
	const float FlightTime = 3;

	Camera? previewCamera;
	Vector3 oldPos;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Place(myPlayer!, Dummys.DummyType.DummyGK, Goal.GetTowardDir());
		Place(oppPlayer!, Dummys.DummyType.DummyShootL, Vector3.UnitX);
		previewCamera = CameraManager.Instance!.GetCamera(CameraType.PreviewCamera);
		if (previewCamera == null)
			return;
		var eye = previewCamera.Node;
		oldPos = eye.Position;
		eye.Active = previewCamera.Enabled = true;
		if (eye.Find("Start")?.Position is { } start && eye.Find("End")?.Position is { } end)
			Tween.Run(FlightTime, t => eye.Position = Vector3.Lerp(start, end, t), eye).With(Ease.Linear);
	}

	static void Place(Player player, Dummys.DummyType anchor, Vector3 towards)
	{
		if (Dummys.Instance.GetDummyTransform(anchor) is { } place)
		{
			var at = CoordinateSysExt.GetPosition(place);
			player.SetPosition(at.X, at.Y, at.Z);
		}
		player.Node.Rotation = Turn.FromTo(Vector3.UnitY, towards);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (previewCamera.Live() == null)
			return;
		Tween.KillAll(previewCamera!.Node);
		previewCamera.Node.Position = oldPos;
		previewCamera.Enabled = previewCamera.Node.Active = false;
	}
}
