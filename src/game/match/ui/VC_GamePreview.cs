using System.Numerics;
using Engine;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// A short introduction for players who start another match from the result screen. The camera moves past both players' faces.
/// </summary>
public sealed class VC_GamePreview : ViewComponetBase
{
	const float FlightTime = 3;

	Camera? previewCamera;
	(Vector3 Position, Quaternion Rotation) originalPose;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		VC_CourtPreview.SetUpFirstRound(ball!, myPlayer!, oppPlayer!);
		CameraManager.Instance!.SwitchCamera(CameraType.PreviewCamera);
		previewCamera = CameraManager.Instance.GetCamera(CameraType.PreviewCamera);
		if (previewCamera?.Node is not { } cameraNode
			|| cameraNode.Child("Start") is not { } start || cameraNode.Child("End") is not { } end)
		{
			RedirectToIntroView();
			return;
		}
		originalPose = (cameraNode.Position, cameraNode.Rotation);
		// Store the start and end positions before the camera moves, because both points are children of the camera and move with it.
		var (from, to) = ((start.Position, start.Rotation), (end.Position, end.Rotation));
		Tween.Run(FlightTime, t =>
			cameraNode.SetPose(Vector3.Lerp(from.Position, to.Position, t), Quaternion.Slerp(from.Rotation, to.Rotation, t)), cameraNode)
			.With(Ease.InOut).OnDone(RedirectToIntroView);
	}

	void RedirectToIntroView() => VC_CourtPreview.ReportReady(this);

	public override void OnClose()
	{
		base.OnClose();
		if (previewCamera.Live()?.Node is not { } cameraNode || originalPose == default)
			return;
		Tween.KillAll(cameraNode);
		cameraNode.SetPose(originalPose.Position, originalPose.Rotation);
		previewCamera!.Enabled = false;
		originalPose = default;
	}
}
