using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Leads through one practice of the lesson. It lies in the match's view, whose other parts do the playing, and takes over when
/// their camera has come to rest.
/// </summary>
public abstract class ViewOperateGuidBase : ViewComponetGuideBase
{
	/// <summary>The practice in hand, from 1.</summary>
	public static int Round { get; set; } = 1;

	/// <summary>The attempts at it so far.</summary>
	public static int guidRound { get; set; } = 1;

	/// <summary>It has taken over.</summary>
	protected bool startGuide { get; private set; }

	protected abstract int Number { get; }

	/// <summary>Practices of the lesson are repeated, so none of them counts as shown.</summary>
	public override GuideType GetGuideType() => GuideType.None;

	public override bool NeedInitial => Lesson.Running && Round == Number;

	protected static bool IsFirstTry => guidRound <= 1;

	/// <summary>Attempts after which the practice helps: a beginner must not see the same ball for ever.</summary>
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
		if ((Game.Instance.Lesson == LessonState.First || Lesson.IsUnfinished) && Archive.GetGuideRound() < Number)
			Archive.SetGuideRound(Number);
		TakeOver();
		startGuide = true;
	}

	protected abstract void TakeOver();

	/// <summary>The right move always goes the same way, so that it always succeeds.</summary>
	protected static void Set(SShootingParams shot, float speed, float[] direction)
	{
		shot.Speed = speed;
		shot.Direction.Clear();
		shot.Direction.AddRange(direction);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (startGuide)
			Leave();
		startGuide = false;
	}

	/// <summary>Undoes what the take-over did to others.</summary>
	protected abstract void Leave();
}
