using System.Collections;
using Engine;

namespace ZT4.Client;

// Blurs cameras and creates blurred backgrounds for views and windows.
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
	/// Renders a blurred image of the current scene and passes it to a callback. Each new image overwrites the previous one.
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
			// The image is drawn after the end of this frame. If a click started this coroutine, waiting for the next frame would not be
			// enough.
			yield return Wait.EndOfFrame;
			yield return null;
		}
		finally
		{
			// Always remove the camera, even if the coroutine was cancelled. Otherwise the scene would be drawn twice in every frame from
			// now on.
			eye.Node.Destroy();
		}
		rd?.Invoke(screenBlur);
	}
}
