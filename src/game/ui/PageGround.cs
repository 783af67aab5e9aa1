using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Behind a large page lives the stadium: the player stands left of the lists and looks at them.</summary>
public sealed class PageGround : Component
{
	bool standing;

	/// <summary>Canvas units from the picture's middle to the player on its left.</summary>
	public float Aside { get; set; } = 710;

	/// <summary>Only the stadium shows: the page needs the whole width.</summary>
	public bool Alone
	{
		get;
		set
		{
			if (field == value)
				return;
			field = value;
			if (standing)
				Stand();
		}
	}

	protected override void OnEnabled() => StartRoutine(Show());

	protected override void OnDisabled()
	{
		standing = false;
		Back3DCamera.inst?.Leave(this);
	}

	// The view before this one has put the player and the cameras away by the next frame.
	IEnumerator Show()
	{
		yield return null;
		standing = true;
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		Stand();
	}

	void Stand()
	{
		if (!Alone)
		{
			MenuPlayer.Stand(MenuPlayer.ToLists);
			MenuPlayer.Rest();
			MenuPlayer.LayBall();
		}
		Back3DCamera.inst?.ShowPage(this);
	}
}
