/*
 * Connects the help window's buttons to the tutorial, a practice match and two configurable
 * addresses, then fits the window's height to its button column.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The help window, which can also restart the tutorial or start a practice match.</summary>
public sealed class Win_FAQ : UIWindowBase
{
	public const string Id = "Settings/Win_FAQ";

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Guide", null, NewPlayeGuid);
		this.SetButton("Practice", null, Tutorial.StartPracticeMatch);
		SetUpLink("FAQ", "help", Device.OpenUrl);
		SetUpLink("Conversation", "letter", Win_Settings.OpenFeedback);
		WindowHeight.FitToColumn(Node.FindChildRecursive("Window"), "Keys");
		this.SetButton("backBtn", null, CloseWindow);
	}

	/// <summary>
	/// Hides the button if the configuration has no address for the page. The click handler relies
	/// on this when it treats the address as not null.
	/// </summary>
	void SetUpLink(string buttonName, string pageName, Action<string> openAddress)
	{
		var address = Partners.Instance.Url(pageName);
		this.SetButton(buttonName, null, () => openAddress(address!))?.Node.Active = address != null;
	}

	public static void NewPlayeGuid() => Tutorial.Begin(replay: true);
}
