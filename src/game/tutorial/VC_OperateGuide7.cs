using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The last exercise of the tutorial: the player has to save a slow ball without help.</summary>
public sealed class VC_OperateGuide7 : KeepingGuide
{
	const int FinalExercise = 7;

	protected override int ExerciseNumber => FinalExercise;

	/// <summary>Whether the player has failed so often that a guided save replaces this exercise.</summary>
	public static bool NeedsHelp => Round == FinalExercise && guidRound >= AttemptsWithoutHelp;

	public override bool NeedInitial => base.NeedInitial && !NeedsHelp;

	protected override void StartExercise()
	{
		base.StartExercise();
		var match = Game.Instance.Session;
		Tutorial.Say(IsFirstTry ? Texts.SaveWithoutHelp : Advice.ForKeeper(match) is [var textId, ..] ? textId : Texts.HowToSave,
			static () => IsPaused = false);
		match.KeeperMistakes.Clear();
	}

	protected override void OnShooted(SShootingParams shot)
	{
		SetShot(shot, 0.9f, [0.96357334f, Chance.Game.Next(2) == 0 ? -0.13344246f : 0.13344246f, 0.44637725f]);
		shot.Strength = 0.45049307f;
	}
}
