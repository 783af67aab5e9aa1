using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for the exercises of the tutorial. An exercise is part of the match's view and starts when the camera has reached its
/// position.
/// </summary>
public abstract class ViewOperateGuidBase : ViewComponetGuideBase
{
	/// <summary>The number of the current tutorial exercise, counted from 1.</summary>
	public static int Round { get; set; } = 1;

	/// <summary>How many times the player has attempted the current exercise, including the current attempt.</summary>
	public static int guidRound { get; set; } = 1;

	/// <summary>Whether the exercise has started.</summary>
	protected bool startGuide { get; private set; }

	protected abstract int ExerciseNumber { get; }

	public override GuideType GetGuideType() => GuideType.None;

	public override bool NeedInitial => Tutorial.Running && Round == ExerciseNumber;

	protected static bool IsFirstTry => guidRound <= 1;

	/// <summary>After this many attempts, the exercise gets easier, so that no player gets stuck.</summary>
	protected const int AttemptsWithoutHelp = 2;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Active = false;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (startGuide || message.OpCode() != OPCODE_GAME.MsgStartOperateGuide)
			return;
		Node.Active = true;
		guidRound++;
		if ((Game.Instance.TutorialState == TutorialState.First || Tutorial.IsUnfinished) && Archive.GetGuideRound() < ExerciseNumber)
			Archive.SetGuideRound(ExerciseNumber);
		StartExercise();
		startGuide = true;
	}

	protected abstract void StartExercise();

	/// <summary>Replaces the speed and direction of a shot, so that the ball always flies as the exercise requires.</summary>
	protected static void SetShot(SShootingParams shot, float speed, float[] direction)
	{
		shot.Speed = speed;
		shot.Direction.Clear();
		shot.Direction.AddRange(direction);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (startGuide)
			EndExercise();
		startGuide = false;
	}

	/// <summary>
	/// Called when the tutorial exercise ends, to undo its changes to the match. For example, continues a match that was paused for an
	/// explanation.
	/// </summary>
	protected abstract void EndExercise();
}
