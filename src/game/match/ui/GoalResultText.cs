using Engine;

namespace ZT4.Client;

/// <summary>The big word that says how a kick ended.</summary>
public static class GoalResultText
{
	public enum GoalResult
	{
		GreatSave,
		Goal,

		/// <summary>The opponent has missed.</summary>
		Out,

		/// <summary>The opponent has scored.</summary>
		OhNo,

		// What became of my shot.
		Saved,
		Post,
		Bar,
		High,
		Wide,

		// The frame has saved me.
		LuckyPost,
		LuckyBar,

		/// <summary>The opponent has scored through my hands.</summary>
		Slipped,

		/// <summary>My time ran out, and the keeper has the ball that was kicked for me.</summary>
		TooSlow,
	}

	const float Seconds = 1.4f;

	static readonly (string Text, bool Glad)[] words =
	[
		("TXT_Word_GreatSave", true), ("TXT_Word_Goal", true), ("TXT_Word_Out", true), ("TXT_Word_OhNo", false),
		("TXT_Word_Saved", false), ("TXT_Word_Post", false), ("TXT_Word_Bar", false), ("TXT_Word_High", false), ("TXT_Word_Out", false),
		("TXT_Word_Post", true), ("TXT_Word_Bar", true), ("TXT_Word_Slipped", false), ("TXT_Word_TooSlow", false),
	];

	public static string TextOf(GoalResult result) => TextManager.Instance[words[(int)result].Text];

	static Timer? end;

	/// <summary>The word on the screen.</summary>
	public static Node? GameResult_Text { get; private set; }

	public static void Show(GoalResult goalResult)
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;

		Hide();
		if (goalResult < 0 || (int)goalResult >= words.Length)
			return;

		var (text, glad) = words[(int)goalResult];
		var word = ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/GameResult_Text" + (glad ? "" : "Sad"))?.Copy(ViewManager.Instance.MainCanvas);
		if (word == null)
			return;
		GameResult_Text = word;
		word.Active = true;
		word.GetBelow<BigWord>()?.Show(TextManager.Instance[text], glad);
		end = Timer.Register(Seconds, Hide);
	}

	public static void Hide()
	{
		// The timer of an earlier word must not take the next one away too soon.
		Timer.Cancel(end);
		end = null;
		GameResult_Text.Live()?.Destroy();
		GameResult_Text = null;
	}
}
