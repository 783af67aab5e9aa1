using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Desktop;

/// <summary>
/// Draws the hub and the match a few times at a tiny size, hidden behind the loading screen. The driver compiles each combination of shader
/// and blend mode on first use, which would otherwise delay the first visible frames.
/// </summary>
sealed class WarmUp
{
	public const int Width = 64, Height = 36;

	/// <summary>
	/// How often each scene is drawn during the warm-up. The renderer uses different code while the camera is moving, when it has just
	/// stopped, and afterwards.
	/// </summary>
	const int FramesPerScene = 3;

	static readonly CameraManager.CameraType[] scenes = [CameraManager.CameraType.Back3DCamera, CameraManager.CameraType.ShootCamera];

	int drawn;

	/// <summary>Whether there are scenes left to draw. The warm-up only starts once the game is waiting for the server.</summary>
	public bool IsDue => drawn < scenes.Length * FramesPerScene && Connection.Instance.IsActive && EntityManager.Instance.GetEntity(Etype.OppPlayer) != null;

	/// <summary>Returns the camera for the next hidden frame, or null if none is needed.</summary>
	public Camera? Next() => IsDue ? CameraManager.Instance?.GetCamera(scenes[drawn++ / FramesPerScene]) : null;
}
