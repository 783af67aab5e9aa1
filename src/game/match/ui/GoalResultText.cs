using Engine;

namespace ZT4.Client;

/// <summary>Shows the result of a shot as a large text, such as "GOAL!".</summary>
public static class GoalResultText
{
	public enum GoalResult
	{
		GreatSave,
		Goal,

		/// <summary>The opponent missed the goal.</summary>
		Out,

		/// <summary>The opponent scored.</summary>
		OhNo,

		// The local player's shot was saved or missed the goal.
		Saved,
		Post,
		Bar,
		High,
		Wide,

		// The opponent hit the post or the bar.
		LuckyPost,
		LuckyBar,

		/// <summary>The opponent scored, although the local player touched the ball as the keeper.</summary>
		Slipped,

		/// <summary>The local player didn't shoot in time, and the automatic shot didn't go in.</summary>
		TooSlow,
	}

	const float DisplayTime = 1.4f;

	static readonly (string Text, bool IsGoodNews)[] texts =
	[
		("TXT_Word_GreatSave", true), ("TXT_Word_Goal", true), ("TXT_Word_Out", true), ("TXT_Word_OhNo", false),
		("TXT_Word_Saved", false), ("TXT_Word_Post", false), ("TXT_Word_Bar", false), ("TXT_Word_High", false), ("TXT_Word_Wide", false),
		("TXT_Word_Post", true), ("TXT_Word_Bar", true), ("TXT_Word_Slipped", false), ("TXT_Word_TooSlow", false),
	];

	public static string TextOf(GoalResult result) => TextManager.Instance[texts[(int)result].Text];

	static Timer? hideTimer;

	/// <summary>The node of the visible result text, or null if there is none.</summary>
	public static Node? GameResult_Text { get; private set; }

	public static void Show(GoalResult goalResult)
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;

		Hide();
		if (goalResult < 0 || (int)goalResult >= texts.Length)
			return;

		var (text, isGoodNews) = texts[(int)goalResult];
		var textNode = ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/GameResult_Text"
			+ (isGoodNews ? "" : "Sad"))?.Copy(ViewManager.Instance.MainCanvas);
		if (textNode == null)
			return;
		GameResult_Text = textNode;
		textNode.Active = true;
		textNode.GetBelow<BigWord>()?.Show(TextManager.Instance[text], isGoodNews);
		hideTimer = Timer.Register(DisplayTime, Hide);
	}

	public static void Hide()
	{
		// Cancel the timer of the previous text. Otherwise it would remove the next text too early.
		Timer.Cancel(hideTimer);
		hideTimer = null;
		GameResult_Text.Live()?.Destroy();
		GameResult_Text = null;
	}
}
