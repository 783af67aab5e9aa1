using Engine;

namespace ZT4.Client;

/// <summary>Teaches the player with texts, a pointing finger, and a tutorial match for new players.</summary>
static partial class Lesson
{
	/// <param name="onSkip">The action to run if the player skips the text, or null if the text can't be skipped</param>
	/// <param name="named">
	/// Returns the button or other part of the screen that the text explains. The player can click on it while they read the text
	/// </param>
	public static void Say(string textId, Action? onExit, Action? onSkip = null, Func<Node?>? named = null) =>
		PromptBox.Show("", [.. (List<string>)TextManager.Instance[textId]], onExit, onSkip, named);

	public static void Say(string[] pages, Action? onExit, Action? onSkip = null) => PromptBox.Show("", pages, onExit, onSkip);

	/// <summary>Shows a short text that doesn't interrupt the player.</summary>
	/// <param name="read">The action to run when the text has disappeared</param>
	public static void ShowTip(string textId, Action? read = null, PromptStrip.Place place = PromptStrip.Place.Head) =>
		PromptStrip.Open(string.Join(' ', (List<string>)TextManager.Instance[textId]), read, place);

	/// <summary>Shows a text, then a finger that points at a button or another target until the player clicks on it.</summary>
	/// <param name="skip">The action to run if the player skips this step, or if the target doesn't exist</param>
	public static void SayThenPoint(string textId, Func<Node?> target, Action skip, Action? tapped = null,
		FingerGuide.MyDirection direction = FingerGuide.MyDirection.up) =>
		Say(textId, () => PointAndBlock(target(), skip, tapped, direction), skip, target);

	/// <summary>Points a finger at a button or another target, and blocks clicks on anything else.</summary>
	public static void PointAndBlock(Node? target, Action skip, Action? tapped = null,
		FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (target is { ActiveInTree: true })
			FingerGuide.Show(target, tapped, direction, onSkip: skip);
		else
			skip();
	}

	/// <summary>Points a finger at a button or another target, without a text.</summary>
	/// <param name="ignored">The action to run if the player clicks anywhere except on the target, or if the target isn't visible</param>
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

	public static void Point(Node? target, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up,
		bool block = true, Action? elsewhere = null)
	{
		if (target != null)
			FingerGuide.Show(target, tapped, direction, block, elsewhere);
	}

	/// <summary>Shows how many fans the player needs for the next stadium, then points to the button that leads back to the hub.</summary>
	public static void ExplainNextStadium(Node back)
	{
		var needed = DataCenter.Instance.AllStadiumsData.Stadiums.ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum)?.FansRequirement ?? 0;
		var missing = Math.Max(0, (long)needed - (DataCenter.Instance.MyPlayerMsg?.BasicData.Fans ?? 0));
		Archive.SetGuidLevel(GuidLevel.SelectStadium);
		PromptStrip.Open(TextManager.Instance.Fill(Texts.FansToNextStadium, missing), () =>
		{
			if (back.ActiveInTree)
				Point(back, null, FingerGuide.MyDirection.down, block: false,
					static () => DataCenter.Instance.RecordEvent(RecordEventType.SecondMatchGuideBack));
		}, PromptStrip.Place.Foot);
	}
}
