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
	public static IEnumerator GetAScreenBlurTexture(Action<Texture>? rd)
	{
		var seen = World.All<Camera>().Where(c => c is { Active: true, Target: null, OrthographicSize: 0 }).MaxBy(c => c.Depth);
		if (seen == null)
			yield break;

		var eye = Node.Create("ScreenBlur").Add<Camera>();
		eye.Node.SetPose(seen.Node.Position, seen.Node.Rotation);
		(eye.FieldOfView, eye.Near, eye.Far, eye.Layers, eye.Target, eye.Blur) = (seen.FieldOfView, seen.Near, seen.Far, seen.Layers, screenBlur, 1);
		try
		{
			// Wait until the next frame, because the blurred image is rendered at the end of this one.
			yield return Wait.EndOfFrame;
			yield return null;
		}
		finally
		{
			// Remove the blur camera even if the coroutine was cancelled, because it would otherwise render the scene again in every frame.
			eye.Node.Destroy();
		}
		rd?.Invoke(screenBlur);
	}
}
