using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A tab of a page.</summary>
public sealed class TabButton : Component, IPointerDown, IPointerUp, IPointerHover
{
	bool _showTimeTab;
	Action? _callBack;

	/// <summary>The badge of the tab, which tells the player that the page has something new.</summary>
	public Node? redDot { get; set; }

	/// <summary>A node that is only visible while the tab is selected.</summary>
	public Node? _selectedLine { get; set; }

	/// <summary>A node that is only visible while the tab is pressed.</summary>
	public Node? _pressImage { get; set; }

	public Image? _icon { get; set; }

	/// <summary>Whether to show the tab's icon even if the tab isn't selected.</summary>
	public bool KeepIcon { get; set; }

	public Text? _titleText { get; set; }

	/// <summary>A node with the tab's title and a countdown, which replaces the normal title.</summary>
	public Node? _timerTab { get; set; }

	public Text? _timeTabTitleText { get; set; }

	public Text? _timeTabText { get; set; }

	public AnimationPlayEx? anim { get; set; }

	public Button? button { get; set; }

	/// <summary>How long the tab's title takes to grow when the player presses the tab, in seconds.</summary>
	public float magnifyTime { get; set; } = 0.2f;

	public float scale { get; set; } = 1.3f;

	public float shrinkTime { get; set; } = 0.1f;

	bool Selected => _selectedLine?.Active == true;

	public void setup(string caption, string bgSpriteName, Action? callback, TabPageController controller, int myIndex, bool showTimeTab)
	{
		UITools.SetTextOrNull(_titleText, caption);
		UITools.SetTextOrNull(_timeTabTitleText, caption);
		if (_icon != null && (_icon.Sprite = ResourceManager.Instance.Load<Sprite>(bgSpriteName)) != null && !KeepIcon)
			_icon.SetNativeSize();
		(_showTimeTab, _callBack) = (showTimeTab, callback);
		SetSelected(false);
		button!.Clicked += () =>
		{
			if (controller.OnTabChanged(myIndex))
				TriggerCallBack();
		};
		redDot.SetShown(false);
	}

	public void SetSelected(bool selected)
	{
		_selectedLine.SetShown(selected);
		(_icon?.Node).SetShown(selected || KeepIcon);
		(_titleText?.Node).SetShown(!_showTimeTab);
		_timerTab.SetShown(_showTimeTab);
		foreach (var text in new[] { _titleText, _timeTabTitleText })
			if (text != null)
				text.Colour = Styles.Colour(selected ? "night" : "white");
		if (_timeTabText != null)
			_timeTabText.Colour = Styles.Colour(selected ? "night" : "muted");
		if (selected)
			anim?.Play();
		else
		{
			anim?.Stop();
			ScaleTitle(1, shrinkTime);
		}
	}

	/// <summary>Shows or hides the countdown below the title.</summary>
	public void ShowTimer(bool shown)
	{
		if (_showTimeTab == shown)
			return;
		_showTimeTab = shown;
		(_titleText?.Node).SetShown(!shown);
		_timerTab.SetShown(shown);
	}

	public void SetTimerText(string time) => UITools.SetTextOrNull(_timeTabText, time);

	public void Click() => button?.Click();

	public void TriggerCallBack() => _callBack?.Invoke();

	public void SetPressedImage(bool visible) => _pressImage.SetShown(visible);

	protected override void OnStarted() => SetPressedImage(false);

	void ScaleTitle(float to, float seconds)
	{
		if (_titleText == null || _titleText.Node.LocalScale.X == to)
			return;
		Tween.KillAll(_titleText.Node);
		Tween.Scale(_titleText.Node, new Vector3(to), seconds);
	}

	public void PointerDown(PointerEvent e)
	{
		if (!Selected)
			ScaleTitle(scale, magnifyTime);
		SetPressedImage(true);
	}

	public void PointerUp(PointerEvent e) => PointerHover(false);

	public void PointerHover(bool isOver)
	{
		if (isOver)
			return;
		if (!Selected)
			ScaleTitle(1, shrinkTime);
		SetPressedImage(false);
	}
}
