using Engine;

namespace ZT4.Client;

/// <summary>What screens teach with: words, a finger that points, and the match in which a new player learns to shoot and to keep.</summary>
static partial class Lesson
{
	/// <param name="onSkip">offers to leave out the rest of the step</param>
	/// <param name="named">what the finger points at that comes with <paramref name="onExit"/>; a tap on it is obeyed at once</param>
	public static void Say(string textId, Action? onExit, Action? onSkip = null, Func<Node?>? named = null) =>
		PromptBox.Show("", [.. (List<string>)TextManager.Instance[textId]], onExit, onSkip, named);

	public static void Say(string[] pages, Action? onExit, Action? onSkip = null) => PromptBox.Show("", pages, onExit, onSkip);

	/// <summary>A line that holds nobody up.</summary>
	/// <param name="read">runs when it has gone</param>
	public static void Remark(string textId, Action? read = null, PromptStrip.Place place = PromptStrip.Place.Head) =>
		PromptStrip.Open(string.Join(' ', (List<string>)TextManager.Instance[textId]), read, place);

	/// <summary>Words, and then a finger that waits for its target.</summary>
	/// <param name="skip">ends the whole step: by the key beside the words, by Escape, or because there is no target</param>
	public static void Lead(string textId, Func<Node?> target, Action skip, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up) =>
		Say(textId, () => Insist(target(), skip, tapped, direction), skip, target);

	/// <summary>Lets only touches on the target pass, and Escape.</summary>
	public static void Insist(Node? target, Action skip, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (target is { ActiveInTree: true })
			FingerGuide.Show(target, tapped, direction, onSkip: skip);
		else
			skip();
	}

	/// <summary>Points without a word, and goes with the next press, wherever that is.</summary>
	/// <param name="ignored">runs when that press went elsewhere</param>
	public static void Hint(Node? target, Action? ignored = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (target is { ActiveInTree: true })
			FingerGuide.Show(target, null, direction, force: false, () =>
			{
				if (Canvas.Main is { } canvas && target.Rect?.Contains(canvas.ScreenToWorld(Pointer.Position)) != true)
					ignored?.Invoke();
			});
		else
			ignored?.Invoke();
	}

	public static void Point(Node? target, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up, bool block = true, Action? elsewhere = null)
	{
		if (target != null)
			FingerGuide.Show(target, tapped, direction, block, elsewhere);
	}

	/// <summary>How many fans the next stadium takes, and then the way back to the hub.</summary>
	public static void ExplainNextStadium(Node back)
	{
		var needed = DataCenter.Instance.AllStadiumsData.Stadiums.ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum)?.FansRequirement ?? 0;
		var missing = Math.Max(0, (long)needed - (DataCenter.Instance.MyPlayerMsg?.BasicData.Fans ?? 0));
		Archive.SetGuidLevel(GuidLevel.SelectStadium);
		PromptStrip.Open(TextManager.Instance.Fill(Texts.FansToNextStadium, missing), () =>
		{
			if (back.ActiveInTree)
				Point(back, null, FingerGuide.MyDirection.down, block: false, static () => DataCenter.Instance.RecordEvent(RecordEventType.SecondMatchGuideBack));
		}, PromptStrip.Place.Foot);
	}
}
