using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the stadium and the player's 3D model behind a page.</summary>
public sealed class PageBackground : Component
{
	bool isShown;

	public float PlayerOffset { get; set; } = 710;

	/// <summary>Whether to hide the player's 3D model. Some pages need the whole screen.</summary>
	public bool HidesPlayer
	{
		get;
		set
		{
			if (field == value)
				return;
			field = value;
			if (isShown)
				ShowScene();
		}
	}

	protected override void OnEnabled() => StartRoutine(Show());

	protected override void OnDisabled()
	{
		isShown = false;
		Back3DCamera.inst?.Leave(this);
	}

	// Wait a frame, because the previous view may still be moving the player's 3D model.
	IEnumerator Show()
	{
		yield return null;
		isShown = true;
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		ShowScene();
	}

	void ShowScene()
	{
		if (!HidesPlayer)
		{
			MenuPlayer.PlaceAndTurn(MenuPlayer.PageAngle);
			MenuPlayer.PlayIdle();
			MenuPlayer.PlaceBall();
		}
		Back3DCamera.inst?.ShowPage(this);
	}
}
