using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>What shooting and keeping share: the crowd's chant every half minute, and a trail behind the finger.</summary>
public abstract class VC_Fight : ViewComponetBase
{
	/// <summary>The result view ends it by this name.</summary>
	public const string ChantTimer = "Chant";

	const float ChantEvery = 30;

	/// <summary>He has never played, and may not know how.</summary>
	protected static bool IsFirstMatch => PlayerLevelManager.Instance is { Level: 1, Exp: 0 };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE && !Timer.Contains(ChantTimer))
			Timer.Register(ChantEvery, OnChant, ChantTimer, isLooped: true);
	}

	public void OnChant()
	{
		var sounds = SoundsManger.Instance;
		if (!sounds.IsSoundPlaying(SoundID.Bg_Chant1) && !sounds.IsSoundPlaying(SoundID.Bg_Chant2))
			sounds.Play(Chance.Look.Next(2) == 0 ? SoundID.Bg_Chant1 : SoundID.Bg_Chant2, false, false);
	}

	public void ShowFingerTrail(Trail trail, Camera camera) => ShowFingerTrail(trail, camera, Pointer.Position);

	/// <param name="screenPos">pixels from the lower left</param>
	public void ShowFingerTrail(Trail trail, Camera camera, Vector2 screenPos)
	{
		trail.StartWidth = trail.EndWidth = camera.FieldOfView / 60 * 0.52f;
		trail.Node.Position = camera.ScreenToWorld(new(screenPos, 5));
	}
}
