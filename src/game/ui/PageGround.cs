using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Behind a large page lives the stadium: the player stands left of the lists and looks at them.</summary>
public sealed class PageGround : Component
{
	/// <summary>Canvas units from the middle to the player. Beyond the edge there is only the stadium.</summary>
	public float Aside { get; set; } = 710;

	protected override void OnEnabled() => StartRoutine(Show());

	protected override void OnDisabled() => Back3DCamera.inst?.Leave(this);

	// The view before this one has put the player and the cameras away by the next frame.
	IEnumerator Show()
	{
		yield return null;
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		MenuPlayer.Stand(MenuPlayer.ToLists);
		MenuPlayer.Rest();
		MenuPlayer.LayBall();
		Back3DCamera.inst?.StandBeside(this);
	}
}
