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

	const float Seconds = 1.4f;

	static readonly (string Text, bool Glad)[] words =
	[
		("TXT_Word_GreatSave", true), ("TXT_Word_Goal", true), ("TXT_Word_Out", true), ("TXT_Word_OhNo", false),
		("TXT_Word_Saved", false), ("TXT_Word_Post", false), ("TXT_Word_Bar", false), ("TXT_Word_High", false), ("TXT_Word_Wide", false),
		("TXT_Word_Post", true), ("TXT_Word_Bar", true), ("TXT_Word_Slipped", false), ("TXT_Word_TooSlow", false),
	];

	public static string TextOf(GoalResult result) => TextManager.Instance[words[(int)result].Text];

	static Timer? end;

	/// <summary>The node of the visible result text, or null if there is none.</summary>
	public static Node? GameResult_Text { get; private set; }

	public static void Show(GoalResult goalResult)
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;

		Hide();
		if (goalResult < 0 || (int)goalResult >= words.Length)
			return;

		var (text, isGoodNews) = words[(int)goalResult];
		var word = ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/GameResult_Text"
			+ (isGoodNews ? "" : "Sad"))?.Copy(ViewManager.Instance.MainCanvas);
		if (word == null)
			return;
		GameResult_Text = word;
		word.Active = true;
		word.GetBelow<BigWord>()?.Show(TextManager.Instance[text], isGoodNews);
		end = Timer.Register(Seconds, Hide);
	}

	public static void Hide()
	{
		// Cancel the timer of the previous text. Otherwise it would remove the next text too early.
		Timer.Cancel(end);
		end = null;
		GameResult_Text.Live()?.Destroy();
		GameResult_Text = null;
	}
}
