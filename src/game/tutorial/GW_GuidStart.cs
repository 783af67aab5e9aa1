/*
 * Fills the row of exercise marks on opening, then changes one mark for each MsgShowStart message.
 * OnOpen stores the star and cross nodes in two lists in exercise order, and ReciveMessage picks
 * from them by the message's Index, which starts at 1. OnOpen must therefore run before such a
 * message arrives.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a star for each completed exercise of the tutorial. After a failed attempt, a cross appears for a moment.</summary>
public sealed class GW_GuidStart : WidgetBase
{
	const float CrossTime = 1.5f, SpringTime = 0.4f;

	const int ExerciseCount = 7, LastExercise = 7;

	readonly List<Node> stars = [], greenCrossList = [];

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		AnimationManager.Instance.UpdateBothAnimations();
		// Opening the same instance again would otherwise append the nodes a second time.
		stars.Clear();
		greenCrossList.Clear();
		for (var exercise = 1; exercise <= ExerciseCount; exercise++)
		{
			var marks = Node.FindChildRecursive("StartBack" + exercise)!.Children;
			// Exercises before the current round count as completed: in round 3, stars 1 and 2 are
			// shown.
			marks[0].Active = exercise < ViewOperateGuidBase.Round;
			marks[1].Active = false;
			stars.Add(marks[0]);
			greenCrossList.Add(marks[1]);
		}
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() != OPCODE_GAME.MsgShowStart || message is not ClientInnerMsg result)
			return;
		var exercise = result.Get<int>("Index");
		if (result.Get<bool>("Success"))
			ShowStar(stars[exercise - 1], exercise == LastExercise);
		else
			ShowCross(greenCrossList[exercise - 1]);
	}

	static void ShowStar(Node star, bool isLast)
	{
		star.Active = true;
		// The default scale is zero, so the star grows from nothing.
		star.LocalScale = default;
		Tween.Scale(star, System.Numerics.Vector3.One, SpringTime).With(Ease.Spring).InRealTime();
		SoundsManger.Instance.Play(isLast ? SoundID.prizeget : SoundID.Success1, false, false);
	}

	void ShowCross(Node cross)
	{
		cross.Active = true;
		RegisterTimer(CrossTime, () => cross.Active = false);
		SoundsManger.Instance.Play(SoundID.Fail1, false, false);
	}
}
