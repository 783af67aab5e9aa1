using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Covers the screen while the client reconnects to the server or the tutorial match loads.</summary>
public sealed class GW_ShowLoading : WidgetBase
{
	const float DegreesPerFrame = 10;

	Image loadImage = null!;
	Node bgImage = null!, allTip = null!;
	Text tipText = null!, progressText = null!;
	Slider slider = null!;
	bool wasInMatch, isLoggedIn;
	string? tip;

	public bool IsLoading { get; private set; }

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		loadImage = Node.Get<Image>("CircleImage")!;
		bgImage = Node.FindChildRecursive("BgImage")!;
		allTip = Node.FindChildRecursive("AllTip")!;
		tipText = allTip.Get<Text>("TipText")!;
		progressText = allTip.Get<Text>("ProgressText")!;
		slider = Node.Get<Slider>("MySlider")!;
		slider.Value = 0;
		IsLoading = true;
		Refresh(true);
	}

	protected override void OnEnabled()
	{
		if (IsLoading)
			Refresh(true);
	}

	void Refresh(bool resetSlider)
	{
		Clock.Scale = 1;
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.UICamera);
		var isTutorial = Game.Instance.GameType == GAME_TYPE.GAME_GUID;
		var coversScreen = isTutorial || ViewManager.Instance.CurrentViewID != ViewID.LoadView;
		bgImage.Active = allTip.Active = coversScreen;
		if (!coversScreen)
			return;
		loadImage.Node.Active = !isTutorial;
		showTipText();
		ShowStatus(isTutorial ? Texts.Loading : Texts.Reconnecting);
		if (resetSlider && !isTutorial)
			slider.Value = 0;
	}

	void ShowStatus(string id) => progressText.Value = TextManager.Instance[id];

	// If the connection was lost during a match, tells the player so. Otherwise, shows a tip. This method runs again after every failed
	// attempt to reconnect, so the fields wasInMatch and tip keep the text from changing.
	void showTipText()
	{
		wasInMatch |= ViewManager.Instance.PreViewId == ViewID.GameView7;
		tipText.Value = wasInMatch ? TextManager.Instance["TXT_Game_DisconnectedTips02"] : tip ??= VC_Load.LoadingTip();
	}

	public override void OnRenderUpdate()
	{
		if (!IsLoading)
			return;
		loadImage.Node.LocalEuler += new System.Numerics.Vector3(0, 0, -DegreesPerFrame);
		if (Util.NetAvailable && Connection.Instance.IsConnected)
			slider.Value += Clock.Delta;
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgLoginSucess:
				isLoggedIn = true;
				VC_MainMenu.EnterAfterLogin(ShowStatus);
				break;
			case OPCODE_GAME.MsgGameServerConnectSucess: ShowStatus(Texts.Connected); break;
			case OPCODE_GAME.MsgServerMaintain when ViewManager.Instance.CurrentViewID != ViewID.LoadView:
				var reason = ((ClientInnerMsg)message).Get<string>("Maintain");
				Win_MaintainTip.Open(string.IsNullOrEmpty(reason) ? TextManager.Instance[Texts.ServerMaintenance] : reason);
				break;
			// Close the loading screen when matchmaking opens, even if the login isn't complete yet. Otherwise, it would cover a match that
			// the player has already agreed to play with a friend.
			case OPCODE_GAME.MsgViewSwitched when isLoggedIn || ViewManager.Instance.CurrentViewID == ViewID.MatchView:
				ViewManager.Instance.DestroyWidget(WidgetID.GW_ShowLoading);
				break;
			case OPCODE_GAME.MsgViewSwitched when Node.ActiveInTree: Refresh(false); break;
			case OPCODE_GAME.MsgWaitEquipment: ShowStatus(Texts.LoadingEquipment); break;
			case OPCODE_GAME.MsgWaitChest: ShowStatus(Texts.LoadingChests); break;
			case OPCODE_GAME.MsgWaitStadium: ShowStatus(Texts.LoadingStadiums); break;
			case OPCODE_GAME.OpLogin: ShowStatus(Texts.LoggedIn); break;
		}
	}
}
