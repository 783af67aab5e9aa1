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
	/// How many times each scene is drawn in advance. With software rendering, the stadium is cached
	/// during the first three frames, and each of them uses different shaders.
	/// </summary>
	const int FramesPerScene = 3;

	static readonly CameraManager.CameraType[] scenes = [CameraManager.CameraType.Back3DCamera, CameraManager.CameraType.ShootCamera];

	int drawn;

	/// <summary>
	/// Whether a scene still has to be drawn in advance to compile its shaders. False until
	/// the match scene has been loaded and the game connects to the server.
	/// </summary>
	public bool IsDue => drawn < scenes.Length * FramesPerScene && Connection.Instance.IsActive && EntityManager.Instance.GetEntity(Etype.OppPlayer) != null;

	/// <summary>Returns the camera of the next scene to draw in advance, or null if there is none.</summary>
	public Camera? Next() => IsDue ? CameraManager.Instance?.GetCamera(scenes[drawn++ / FramesPerScene]) : null;
}
