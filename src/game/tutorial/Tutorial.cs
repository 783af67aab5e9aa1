using Engine;

namespace ZT4.Client;

/// <summary>Teaches the player with texts, a pointing finger, and a tutorial match for new players.</summary>
static partial class Tutorial
{
	/// <param name="onSkip">The action to run if the player skips the text, or null if the text can't be skipped</param>
	/// <param name="getTarget">
	/// Returns the button or other part of the screen that the text explains. The player can click on it while they read the text
	/// </param>
	public static void Say(string textId, Action? onExit, Action? onSkip = null, Func<Node?>? getTarget = null) =>
		PromptBox.Show("", [.. (List<string>)TextManager.Instance[textId]], onExit, onSkip, getTarget);

	public static void Say(string[] pages, Action? onExit, Action? onSkip = null) => PromptBox.Show("", pages, onExit, onSkip);

	/// <summary>Shows a short text that doesn't interrupt the player.</summary>
	/// <param name="onClosed">The action to run when the text has disappeared</param>
	public static void ShowTip(string textId, Action? onClosed = null, PromptStrip.Place place = PromptStrip.Place.Top) =>
		PromptStrip.Open(string.Join(' ', (List<string>)TextManager.Instance[textId]), onClosed, place);

	/// <summary>Shows a text, then a finger that points at a button or another target until the player clicks on it.</summary>
	/// <param name="onSkip">The action to run if the player skips this step, or if the target doesn't exist</param>
	public static void SayThenPoint(string textId, Func<Node?> target, Action onSkip, Action? onTapped = null,
		FingerGuide.MyDirection direction = FingerGuide.MyDirection.up) =>
		Say(textId, () => PointAndBlock(target(), onSkip, onTapped, direction), onSkip, target);

	/// <summary>Points a finger at a button or another target, and blocks clicks on anything else.</summary>
	public static void PointAndBlock(Node? target, Action onSkip, Action? onTapped = null,
		FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (target is { ActiveInTree: true })
			FingerGuide.Show(target, onTapped, direction, onSkip: onSkip);
		else
			onSkip();
	}

	/// <summary>Points a finger at a button or another target, without a text.</summary>
	/// <param name="onIgnored">The action to run if the player clicks anywhere except on the target, or if the target isn't visible</param>
	public static void Hint(Node? target, Action? onIgnored = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (target is { ActiveInTree: true })
			FingerGuide.Show(target, null, direction, force: false, () =>
			{
				if (Canvas.Main is { } canvas && target.Rect?.Contains(canvas.ScreenToWorld(Pointer.Position)) != true)
					onIgnored?.Invoke();
			});
		else
			onIgnored?.Invoke();
	}

	public static void Point(Node? target, Action? onTapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up,
		bool block = true, Action? onTappedElsewhere = null)
	{
		if (target != null)
			FingerGuide.Show(target, onTapped, direction, block, onTappedElsewhere);
	}

	/// <summary>Shows how many fans the player needs for the next stadium, then points to the button that leads back to the hub.</summary>
	public static void ExplainNextStadium(Node backButton)
	{
		var neededFans = DataCenter.Instance.AllStadiumsData.Stadiums.ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum)?.FansRequirement ?? 0;
		var missingFans = Math.Max(0, (long)neededFans - (DataCenter.Instance.MyPlayerMsg?.BasicData.Fans ?? 0));
		Archive.SetGuidLevel(GuidLevel.SelectStadium);
		PromptStrip.Open(TextManager.Instance.Fill(Texts.FansToNextStadium, missingFans), () =>
		{
			if (backButton.ActiveInTree)
				Point(backButton, null, FingerGuide.MyDirection.down, block: false,
					static () => DataCenter.Instance.RecordEvent(RecordEventType.SecondMatchGuideBack));
		}, PromptStrip.Place.Bottom);
	}
}
