using System.Numerics;
using Engine;

namespace ZT4.Client;

// Beside the lists of a page: from where its move has left it, it glides to the player and back.
partial class Back3DCamera
{
	const float Distance = 3.5f, Height = 0.95f, Upwards = 2.5f, ThereTime = 0.35f, BackTime = 0.3f;

	/// <summary>The page that shows; none in the hub.</summary>
	PageGround? page;

	/// <summary>Canvas units from the middle of the picture to the player on its left.</summary>
	float aside;

	/// <summary>How much of the way to the page's place it has gone.</summary>
	float share;

	Tween? gliding;

	/// <summary>Puts the player so far to the left.</summary>
	public void StandBeside(PageGround ground)
	{
		var (from, resting) = (aside, share == 0);
		page = ground;
		// Its moves only play when something calls them; the glide needs a pose to start from in each frame.
		if (Get<Animator>() is { State: "" } animator)
			animator.Play("Default");
		Glide(1, ThereTime, way => aside = resting ? ground.Aside : from + (ground.Aside - from) * way);
	}

	/// <summary>Back to where its moves want it, unless another page has taken over.</summary>
	public void Leave(PageGround ground)
	{
		if (page != ground)
			return;
		page = null;
		Glide(0, BackTime);
	}

	void Glide(float to, float seconds, Action<float>? also = null)
	{
		gliding?.Kill();
		var from = share;
		gliding = Tween.Run(seconds, way =>
		{
			share = from + (to - from) * way;
			also?.Invoke(way);
		}, Node);
	}

	protected override void OnLateUpdate()
	{
		if (share == 0 || MenuPlayer.Place is not { } place || Get<Camera>() is not { } camera || Canvas.Main?.Node.Rect is not { } canvas)
			return;
		var look = Turn.Look(-place.Forward);
		var right = aside * 2 / canvas.Width * Distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360) * camera.Aspect;
		var beside = place.Position + Vector3.Transform(new(right, Height, -Distance), look);
		Node.Position = Vector3.Lerp(Node.Position, beside, share);
		Node.Rotation = Quaternion.Slerp(Node.Rotation, look * Turn.Around(Vector3.UnitX, -Upwards), share);
	}
}
