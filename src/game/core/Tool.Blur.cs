using System.Collections;
using Engine;

namespace ZT4.Client;

// Blurs the 3D scene and creates blurred backgrounds for views and windows.
partial class Tool
{
	static readonly RenderTexture screenBlur = new(480, 270) { Name = "ScreenBlur" };

	public static void EnableBlur(Camera? camera) => SetBlur(camera, 1);

	public static void DisableBlur(Camera? camera) => SetBlur(camera, 0);

	static void SetBlur(Camera? camera, float blur)
	{
		if (camera != null)
			camera.Blur = blur;
	}

	/// <summary>
	/// Renders a blurred image of the current scene and passes it to a callback. Each call overwrites the image of the previous one.
	/// </summary>
	public static IEnumerator GetAScreenBlurTexture(Action<Texture>? onRendered)
	{
		var sceneCamera = World.All<Camera>().Where(c => c is { Active: true, Target: null, OrthographicSize: 0 }).MaxBy(c => c.Depth);
		if (sceneCamera == null)
			yield break;

		var blurCamera = Node.Create("ScreenBlur").Add<Camera>();
		blurCamera.Node.SetPose(sceneCamera.Node.Position, sceneCamera.Node.Rotation);
		(blurCamera.FieldOfView, blurCamera.Near, blurCamera.Far) = (sceneCamera.FieldOfView, sceneCamera.Near, sceneCamera.Far);
		(blurCamera.Layers, blurCamera.Target, blurCamera.Blur) = (sceneCamera.Layers, screenBlur, 1);
		try
		{
			// Wait until the next frame, because the blurred image is rendered at the end of this one.
			yield return Wait.EndOfFrame;
			yield return null;
		}
		finally
		{
			// Remove the blur camera even if the coroutine was cancelled, because it would otherwise render the scene again in every frame.
			blurCamera.Node.Destroy();
		}
		onRendered?.Invoke(screenBlur);
	}
}
