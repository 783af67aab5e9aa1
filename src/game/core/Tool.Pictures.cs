using System.Collections;
using Engine;

namespace ZT4.Client;

// Blur behind full screens and windows, and what a camera can see.
partial class Tool
{
	static readonly RenderTexture screenBlur = new(480, 270) { Name = "ScreenBlur" };

	/// <summary>Blurs what a camera sees.</summary>
	public static void EnableBlur(Camera? camera) => SetBlur(camera, 1);

	public static void DisableBlur(Camera? camera) => SetBlur(camera, 0);

	static void SetBlur(Camera? camera, float blur)
	{
		if (camera != null)
			camera.Blur = blur;
	}

	/// <summary>Gives a blurred picture of the scene as it is now. Each new one takes the place of the last.</summary>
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
			// It is drawn after this frame's end; a routine that a tap has started would go on before that.
			yield return Wait.EndOfFrame;
			yield return null;
		}
		finally
		{
			// Who has asked may be gone before, and it would draw the scene a second time for ever.
			eye.Node.Destroy();
		}
		rd?.Invoke(screenBlur);
	}
}
