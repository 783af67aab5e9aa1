using System.Numerics;
using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// Covers the local player's screen with tomato stains if the opponent has hit them with a tomato. The stains slide down a little and
/// disappear after ten seconds.
/// </summary>
public sealed class TomatoEffect : MonoBase, IUIEffect, IGameMessageReceiver
{
	const string Model = "GamePlay/TomatoBomb";

	/// <summary>How long tomato stains cover the screen, in seconds.</summary>
	const int UIFXPlayTime = 10;

	/// <summary>How long tomato stains slide down the screen, in seconds.</summary>
	const int UIFXMoveTime = 3;

	const int StainsPerLevel = 10;

	/// <summary>How many random positions are tried for tomato stains before the screen counts as full.</summary>
	const int MaxAttempts = 1000;

	/// <summary>How far tomato stains slide down the screen, as a share of the screen's height. Only the first stain slides further.</summary>
	const float UIFXDist = 0.1f;

	/// <summary>
	/// How far the first tomato stain slides down the player's screen, as a share of the screen's height. It starts in front of the ball, so
	/// it slides further than the others.
	/// </summary>
	const float BallStainDistance = 0.4f;

	const float MinScale = 1, MaxScale = 2.2f;

	readonly List<UIRect> imageRecList = [];

	/// <summary>The initial positions of the tomato stains.</summary>
	readonly List<Vector3> startPositions = [];

	/// <summary>How long the tomato stains have covered the screen, in seconds.</summary>
	float elapsed;

	public void ApplyEffect(int level, SkillUser user)
	{
		if (user == SkillUser.OppPlayer)
			Throw(level * StainsPerLevel);
	}

	void Throw(int count)
	{
		elapsed = 0;
		imageRecList.Clear();
		if (Canvas.Main is not { } canvas)
			return;
		// Tomato stains mustn't overlap on the screen. If a new stain would cover another one, remove the new one and try a different position.
		for (var i = 0; i < count && count <= MaxAttempts; i++)
		{
			if (Assets.Spawn(Model, canvas.Node) is not { Rect: { } rect } stain)
				return;
			stain.ToBack();
			UITools.SetNormaizePos(stain,
				imageRecList.Count == 0 ? GetBallScreenPosition() : new(RandomBetween(0.1f, 0.9f), RandomBetween(0.35f, 0.95f)));
			stain.ResetZ();
			stain.LocalScale = new(new Vector2(imageRecList.Count == 0 ? MaxScale : RandomBetween(MinScale, MaxScale)), 1);
			if (imageRecList.Exists(other => UITools.IsOverLap(rect, other)))
			{
				stain.Destroy();
				count++;
			}
			else
				imageRecList.Add(rect);
		}
		startPositions.Clear();
		startPositions.AddRange(imageRecList.Select(static rect => rect.Node.LocalPosition));
	}

	static float RandomBetween(float from, float to) => float.Lerp(from, to, Chance.Visual.NextSingle());

	/// <summary>
	/// Returns the position of the first tomato stain, which hides the ball. Each coordinate is a share of the screen, from 0 to 1.
	/// </summary>
	static Vector2 GetBallScreenPosition() => CameraManager.Instance?.CurrentCamera is { } camera && Ball.GetBall() is { } ball
		? camera.WorldToScreen(ball.Node.Position).AsVector2() / Screen.Size : new(0.5f, 0.5f);

	protected override void OnUpdate()
	{
		if (imageRecList.Count == 0 || Win_MatchMenu.IsRoundPaused)
			return;
		elapsed += Clock.Delta;
		Slide();
		if (elapsed >= UIFXPlayTime)
			CancelEffect();
	}

	void Slide()
	{
		var distance = Canvas.Main!.Node.Rect!.Size.Y * Tween.ApplyEase(MathF.Min(elapsed / UIFXMoveTime, 1), Ease.Out);
		for (var i = 0; i < imageRecList.Count; i++)
			if (!imageRecList[i].Gone)
				imageRecList[i].Node.LocalPosition = startPositions[i]
					- new Vector3(0, distance * (i == 0 ? BallStainDistance : UIFXDist), 0);
	}

	public void CancelEffect()
	{
		foreach (var rect in imageRecList)
			if (!rect.Gone)
				rect.Node.Destroy();
		imageRecList.Clear();
	}

	public void ReciveMessage(IMessage message)
	{
	}
}
