using System.Numerics;
using Engine;

namespace ZT4.Client;

// When a page such as the shop opens, the camera moves so that the player is visible beside the page's content.
partial class Back3DCamera
{
	const float Distance = 3.5f, Height = 0.95f, PitchAngle = 2.5f, EnterTime = 0.35f, LeaveTime = 0.3f;

	/// <summary>How far the player's character is to the left of the centre when hidden, relative to the width of the canvas.</summary>
	const float OutOfSight = 0.95f;

	/// <summary>The open menu pages. The last one is visible. The list is empty in the hub.</summary>
	readonly List<PageBackground> pages = [];

	/// <summary>The progress of the camera's movement from the hub (0) to its position for the open page (1).</summary>
	float pageProgress;

	/// <summary>How far the player's character has moved off the screen, from 0 for fully visible to 1 for hidden.</summary>
	float hiddenProgress;

	/// <summary>How far the player's character is to the left of the centre of the canvas, in canvas units.</summary>
	float playerOffset;

	Tween? moveTween;

	/// <summary>Moves the camera to the position for a page.</summary>
	public void ShowPage(PageBackground page)
	{
		pages.Remove(page);
		pages.Add(page);
		// The animator must reset the camera's position in each frame, but it does nothing until an animation has been started. So start the
		// default animation if there was none.
		if (Get<Animator>() is { State: "" } animator)
			animator.Play("Default");
		playerOffset = page.PlayerOffset;
		if (pageProgress == 0)
			hiddenProgress = page.HidesPlayer ? 1 : 0;
		AnimateTo(1, page.HidesPlayer ? 1 : 0, EnterTime);
	}

	/// <summary>Moves the camera when a page closes: to the previous page, or back to the hub if no other page is open.</summary>
	public void Leave(PageBackground page)
	{
		if (!pages.Remove(page))
			return;
		if (pages is [.., var previousPage])
			ShowPage(previousPage);
		else
			AnimateTo(0, hiddenProgress, LeaveTime);
	}

	void AnimateTo(float toPage, float toHidden, float seconds)
	{
		moveTween?.Kill();
		var (fromPage, fromHidden) = (pageProgress, hiddenProgress);
		moveTween = Tween.Run(seconds, progress =>
		{
			pageProgress = fromPage + (toPage - fromPage) * progress;
			hiddenProgress = fromHidden + (toHidden - fromHidden) * progress;
		}, Node);
	}

	protected override void OnLateUpdate()
	{
		if (pageProgress == 0 || MenuPlayer.Anchor is not { } playerAnchor
			|| Get<Camera>() is not { } camera || Canvas.Main?.Node.Rect is not { } canvas)
			return;
		// Calculate the player's place on the screen in every frame, because the window's size can change.
		var offsetShare = float.Lerp(playerOffset / canvas.Width, OutOfSight, hiddenProgress);
		var sideOffset = offsetShare * 2 * Distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360) * camera.Aspect;
		var rotation = Rotations.Look(-playerAnchor.Forward);
		Node.Position = Vector3.Lerp(Node.Position,
			playerAnchor.Position + Vector3.Transform(new(sideOffset, Height, -Distance), rotation), pageProgress);
		Node.Rotation = Quaternion.Slerp(Node.Rotation, rotation * Rotations.Around(Vector3.UnitX, -PitchAngle), pageProgress);
	}
}
