using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Desktop;

/// <summary>
/// Draws hub and match a few times, tiny, while the loading picture hides them. The driver prepares each mix of shader and blending when
/// it first meets it, which would hold up the first frames of both.
/// </summary>
sealed class WarmUp
{
	public const int Width = 64, Height = 36;

	/// <summary>On the move, just come to rest, and at rest: each is drawn in another way.</summary>
	const int Times = 3;

	static readonly CameraManager.CameraType[] scenes = [CameraManager.CameraType.Back3DCamera, CameraManager.CameraType.ShootCamera];

	int drawn;

	/// <summary>False before the game waits for its server's answers, and when all has been drawn.</summary>
	public bool IsDue => drawn < scenes.Length * Times && Connection.Instance.Calls && EntityManager.Instance.GetEntity(Etype.OppPlayer) != null;

	/// <summary>The camera for this hidden frame; null when none is due.</summary>
	public Camera? Next() => IsDue ? CameraManager.Instance?.GetCamera(scenes[drawn++ / Times]) : null;
}
