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
	/// How often each scene is drawn during the warm-up. With a cached stadium, the first three frames use different shaders.
	/// </summary>
	const int FramesPerScene = 3;

	static readonly CameraManager.CameraType[] scenes = [CameraManager.CameraType.Back3DCamera, CameraManager.CameraType.ShootCamera];

	int drawn;

	/// <summary>Whether the warm-up still has scenes to draw. The warm-up only starts when the game is waiting for the server.</summary>
	public bool IsDue => drawn < scenes.Length * FramesPerScene && Connection.Instance.IsActive && EntityManager.Instance.GetEntity(Etype.OppPlayer) != null;

	/// <summary>Returns the camera for the next warm-up frame, or null if the warm-up isn't running.</summary>
	public Camera? Next() => IsDue ? CameraManager.Instance?.GetCamera(scenes[drawn++ / FramesPerScene]) : null;
}
