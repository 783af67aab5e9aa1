using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Desktop;

/// <summary>
/// Draws the hub and the match a few times behind the loading screen, so that the driver compiles all shaders before they are needed.
/// </summary>
sealed class WarmUp
{
	public const int Width = 64, Height = 36;

	/// <summary>
	/// The number of frames in which each scene is drawn behind the loading screen, so that all of its shaders are compiled. With software
	/// rendering, the third frame caches the stadium as an image, which needs additional shaders.
	/// </summary>
	const int FramesPerScene = 3;

	static readonly CameraManager.CameraType[] scenes = [CameraManager.CameraType.Back3DCamera, CameraManager.CameraType.ShootCamera];

	int drawnFrames;

	/// <summary>
	/// Whether to compile shaders in the next frame by drawing a scene behind the loading screen. This is possible as soon as the match scene
	/// has been loaded and the game connects to the server.
	/// </summary>
	public bool IsDue =>
		drawnFrames < scenes.Length * FramesPerScene && Connection.Instance.IsActive
		&& EntityManager.Instance.GetEntity(Etype.OppPlayer) != null;

	/// <summary>Returns the camera of the next scene whose shaders must be compiled, or null if there is none.</summary>
	public Camera? NextCamera() => IsDue ? CameraManager.Instance?.GetCamera(scenes[drawnFrames++ / FramesPerScene]) : null;
}
