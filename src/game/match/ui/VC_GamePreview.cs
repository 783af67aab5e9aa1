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
	(Vector3 Place, Quaternion Turn) before;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		VC_CourtPreview.SetUpFirstRound(ball!, myPlayer!, oppPlayer!);
		CameraManager.Instance!.SwitchCamera(CameraType.PreviewCamera);
		previewCamera = CameraManager.Instance.GetCamera(CameraType.PreviewCamera);
		if (previewCamera?.Node is not { } eye || eye.Child("Start") is not { } start || eye.Child("End") is not { } end)
		{
			RedirectToIntroView();
			return;
		}
		before = (eye.Position, eye.Rotation);
		// Store the start and end positions before the camera moves, because both points are children of the camera and move with it.
		var (from, to) = ((start.Position, start.Rotation), (end.Position, end.Rotation));
		Tween.Run(FlightTime, t => eye.SetPose(Vector3.Lerp(from.Position, to.Position, t), Quaternion.Slerp(from.Rotation, to.Rotation, t)), eye)
			.With(Ease.InOut).OnDone(RedirectToIntroView);
	}

	void RedirectToIntroView() => VC_CourtPreview.ReportReady(this);

	public override void OnClose()
	{
		base.OnClose();
		if (previewCamera.Live()?.Node is not { } eye || before == default)
			return;
		Tween.KillAll(eye);
		eye.SetPose(before.Place, before.Turn);
		previewCamera!.Enabled = false;
		before = default;
	}
}
