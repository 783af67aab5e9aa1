using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The frame of large pages, with a title, tabs, a close button and the player's coins and diamonds.</summary>
public sealed class TabPageController : ViewComponetBase
{
	const string DefaultTemplate = "UIPrefab/ViewComponet/TabPages";

	readonly List<TabButton> _tabButtons = [];
	int _index = -1;

	public Text? _captionText { get; set; }

	public Text? _fansCount { get; set; }

	public Text? _coinCount { get; set; }

	public Text? _diamondCount { get; set; }

	public Text? _adTicketText { get; set; }

	public Button? _helpButton { get; set; }

	public Button? _backButton { get; set; }

	public override Button? CancelButton => _backButton;

	/// <summary>The parent node of all tabs.</summary>
	public Node? _viewContent { get; set; }

	/// <summary>The template for new tabs.</summary>
	public Node? _itemPrefab { get; set; }

	public IReadOnlyList<TabButton> TabButtons => _tabButtons;

	/// <summary>
	/// Whether the displayed coins and diamonds are updated automatically. Turned off while the lucky wheel is spinning, because they would
	/// reveal the prize.
	/// </summary>
	[NoCopy]
	public bool CanRefreshAssert { get; set; } = true;

	/// <summary>Adds the frame to a page.</summary>
	public static TabPageController Init(Node parentTrans, string template = DefaultTemplate)
	{
		var node = ResourceManager.Instance.Load<Node>(template)?.Copy(parentTrans) ?? throw new FileNotFoundException(template);
		node.Name = "Tab Pages";
		node.LocalPosition = Vector3.Zero;
		node.Rect!.SizeDelta = Vector2.Zero;
		var frame = node.Get<TabPageController>()!;
		ViewManager.Instance.CurrentVcs.Add(frame);
		return frame;
	}

	protected override void OnStarted()
	{
		if (_backButton != null)
			_backButton.Clicked += static () => ViewManager.Instance.SwitchView(ViewID.MainView);
		RefrehPlayerAssets();
	}

	/// <summary>
	/// Updates the displayed coins and diamonds when the player returns to this page, because they may have bought something on another one.
	/// </summary>
	public override void OnBack(object?[] paras)
	{
		base.OnBack(paras);
		RefrehPlayerAssets();
	}

	/// <summary>Adds a tab for each image, and selects the first one.</summary>
	public void FillTabButtons(string[] bgSpritNames, string[] buttonCaptions, Action[] buttonActions)
	{
		for (var i = 0; i < bgSpritNames.Length; i++)
			AddTabButton(bgSpritNames[i], buttonCaptions[i], buttonActions[i]);
		OnTabChanged(0);
		buttonActions[0]();
	}

	public TabButton AddTabButton(string spriteName, string caption, Action? buttonAction, bool showTimeTab = false)
	{
		var node = _itemPrefab!.Copy(_viewContent);
		node.Active = true;
		var tab = node.Get<TabButton>()!;
		tab.setup(caption, spriteName, buttonAction, this, _tabButtons.Count, showTimeTab);
		_tabButtons.Add(tab);
		return tab;
	}

	/// <summary>Sets the width of all tabs. If the tabs wouldn't fit on the page, they become narrower.</summary>
	public void SetTabWidth(float width)
	{
		const float TotalWidth = 1872;
		foreach (var tab in _tabButtons)
			tab.Node.Rect!.Width = Math.Min(width, TotalWidth / _tabButtons.Count);
	}

	/// <summary>Selects a tab. Returns false if the tab was already selected.</summary>
	public bool OnTabChanged(int index)
	{
		if (index == _index)
			return false;
		if (_index >= 0 && _index < _tabButtons.Count)
			_tabButtons[_index].SetSelected(false);
		_tabButtons[index].SetSelected(true);
		_index = index;
		return true;
	}

	/// <summary>Selects a tab as if the player had clicked on it.</summary>
	public void TaptabButton(int index) => GetTabButtonWithIndex(index)?.Click();

	public TabButton? GetTabButtonWithIndex(int index) => index >= 0 && index < _tabButtons.Count ? _tabButtons[index] : null;

	public Button GetTabButton(int index) => _tabButtons[index].button!;

	/// <summary>Returns a tab's badge, which tells the player that the page has something new.</summary>
	public Node GetRedDot(int index) => _tabButtons[index].redDot!;

	public void SetCaption(string text) => UITools.SetTextOrNull(_captionText, text);

	public Button? GetCloseButton() => _backButton;

	public Button? GetHelpButton() => _helpButton;

	public void DisablePlayerAssests() => this.SetShown("Panel Right", false);

	/// <summary>In the header of the page, replaces the player's number of fans with their number of ad tickets.</summary>
	public void SwitcthToAdTicket()
	{
		_adTicketText!.Node.Parent!.Active = true;
		_fansCount!.Node.Parent!.Active = false;
	}

	public void RefrehPlayerAssets()
	{
		if (DataCenter.Instance.MyPlayerMsg?.BasicData is { } player)
		{
			RunningNumber.Show(_coinCount, player.CoinCount);
			RunningNumber.Show(_fansCount, player.Fans);
			RunningNumber.Show(_diamondCount, player.Diamond);
		}
		UITools.SetTextOrNull(_adTicketText, (DataCenter.Instance.Login.goodsData?.AdTicket ?? 0).ToString(CultureInfo.InvariantCulture));
	}

	public override void ReciveMessage(IMessage message)
	{
		// The number of ad tickets has its own message.
		if (message is PlayerGoodsUpdateMsg)
			RefrehPlayerAssets();
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgMyPlayerDateChanged or OPCODE_GAME.OpCoincountChanged or OPCODE_GAME.OpDiamondChanged when CanRefreshAssert:
			case OPCODE_GAME.MsgLotteryButtonState:
				RefrehPlayerAssets();
				break;
		}
	}
}
