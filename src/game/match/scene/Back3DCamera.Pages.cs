using System.Numerics;
using Engine;

namespace ZT4.Client;

// Beside the lists of a page: from where its move has left it, it glides to the player and back.
partial class Back3DCamera
{
	const float Distance = 3.5f, Height = 0.95f, Upwards = 2.5f, EnterTime = 0.35f, LeaveTime = 0.3f;

	/// <summary>From the picture's middle to the player on its left, in widths of the canvas, when he is not to be seen.</summary>
	const float OutOfSight = 0.95f;

	/// <summary>The pages that are open, the one that shows last; none in the hub.</summary>
	readonly List<PageGround> pages = [];

	/// <summary>How much of the way to the page's place it has gone, and how far out of sight the player is there.</summary>
	float pageProgress, hiddenProgress;

	/// <summary>Canvas units to the player, where he is to be seen.</summary>
	float aside;

	Tween? gliding;

	/// <summary>Goes to where the page wants it.</summary>
	public void ShowPage(PageGround ground)
	{
		pages.Remove(ground);
		pages.Add(ground);
		// Its moves only play when something calls them; the glide needs a pose to start from in each frame.
		if (Get<Animator>() is { State: "" } animator)
			animator.Play("Default");
		aside = ground.Aside;
		if (pageProgress == 0)
			hiddenProgress = ground.Alone ? 1 : 0;
		Glide(1, ground.Alone ? 1 : 0, EnterTime);
	}

	/// <summary>Back to the page below, or to where its moves want it.</summary>
	public void Leave(PageGround ground)
	{
		if (!pages.Remove(ground))
			return;
		if (pages is [.., var below])
			ShowPage(below);
		else
			Glide(0, hiddenProgress, LeaveTime);
	}

	void Glide(float toShare, float toAway, float seconds)
	{
		gliding?.Kill();
		var (fromShare, fromAway) = (pageProgress, hiddenProgress);
		gliding = Tween.Run(seconds, way => (pageProgress, hiddenProgress) = (fromShare + (toShare - fromShare) * way, fromAway + (toAway - fromAway) * way), Node);
	}

	protected override void OnLateUpdate()
	{
		if (pageProgress == 0 || MenuPlayer.Place is not { } place || Get<Camera>() is not { } camera || Canvas.Main?.Node.Rect is not { } canvas)
			return;
		// Reckoned in each frame, as the window may change its shape.
		var left = float.Lerp(aside / canvas.Width, OutOfSight, hiddenProgress) * 2 * Distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360) * camera.Aspect;
		var look = Rotations.Look(-place.Forward);
		Node.Position = Vector3.Lerp(Node.Position, place.Position + Vector3.Transform(new(left, Height, -Distance), look), pageProgress);
		Node.Rotation = Quaternion.Slerp(Node.Rotation, look * Rotations.Around(Vector3.UnitX, -Upwards), pageProgress);
	}
}
