using System.Collections;
using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The match button of the hub, which starts an online match or a career level.</summary>
public sealed class HubMatch : HubPart
{
	/// <summary>
	/// How long the card of the next stadium ignores clicks after a window has closed, in seconds. Otherwise, a double click on a button of
	/// the window would also click on the card behind it.
	/// </summary>
	const float DoubleClickTime = 0.5f;

	float cardIgnoredUntil;

	internal static bool IsCareerSelected => Game.Instance.CurrSelectGameType == GAME_TYPE.GAME_PVE;

	Node? MatchButton => Node.FindChildRecursive("MatchButton");

	Node? SelectStadiumButton => Node.FindChildRecursive("SelectStadiumButton");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		OnClick("MatchButton", OnMatchButton);
		OnClick("SelectStadiumButton", OnSelectGame);
		OnClick("NextStadium", OnNextStadium);
		SetStadiumInfo();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgMyPlayerDateChanged when ChangedFields(message).Contains(PLAYER_DATA.PpEnergy): SetStadiumInfo(); break;
			case OPCODE_GAME.MsgMyPlayerDateChanged when ChangedFields(message).Contains(PLAYER_DATA.PpFans): ShowNextStadium(); break;
			case OPCODE_GAME.MsgReturnMain:
				cardIgnoredUntil = Clock.Now + DoubleClickTime;
				SetStadiumInfo();
				break;
			case OPCODE_GAME.OpLoadstadiums or OPCODE_GAME.OpPveLevelRecord or OPCODE_GAME.OpPveRefreshEnergy
				or OPCODE_GAME.OpPveRecoverEnergyByAds or OPCODE_GAME.OpPveGainEnergy:
				SetStadiumInfo();
				break;
			case OPCODE_GAME.OpAdsReward when message is AdsReward { AdsId: AdsManager.TicketAdsId } reward:
				SetStadiumInfo();
				if (AdsUtility.GrantedReward(reward))
				{
					RewardFlight.Show([new(ECSIndexHelper.Instance.GetEnergyGlobalId(), 1)], closeOther: true);
					Events.EnergyReceived();
				}
				break;
		}
	}

	void ShowNextStadium() => Node.GetBelow<NextStadium>()?.Show((int)Me.Fans);

	/// <summary>Shows the selected game mode and stadium, and the player's energy.</summary>
	public void SetStadiumInfo()
	{
		if (MatchButton is not { } matchButton || SelectStadiumButton is not { } stadiumButton)
			return;
		ShowNextStadium();
		this.SetShown("HealthImage", !IsCareerSelected);
		this.SetShown("EnergyImage", IsCareerSelected);
		this.SetShown("StadiumIcon", !IsCareerSelected);
		this.SetShown("SquareIcon", IsCareerSelected);
		// Show on the match button whether it starts an online match or the career.
		SetTextId("PlayButtonName1", IsCareerSelected ? "TXT_PVE_Entrance" : Texts.Play);
		var gray = false;
		if (IsCareerSelected)
		{
			var career = PVEServer.Instance;
			stadiumButton.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Main/home_button_stadiums_purple");
			ShowCareerLocation(career.GetSceneByCurrLevel());
			this.ReplaceText("TourText", FormatModes(PveUtility.GetProgressText(), TextManager.Instance[Texts.Duel]));
			ShowEnergy(career.energy, career.dailyEnergyMax, Texts.CareerEnergy);
			gray = career.energy == 0;
		}
		else
		{
			var stadiums = StadiumManager.Instance;
			stadiumButton.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Main/home_button_stadiums_blue");
			this.SetSprite("StadiumIcon", stadiums.GetStadiumBgPath(stadiums.SelectedStadiumId));
			this.ReplaceText("StadiumName", stadiums.GetSelectedStadiumName());
			this.ReplaceText("TourText", FormatModes(TextManager.Instance[Texts.Duel], TextManager.Instance["TXT_PVE_Entrance"]));
			ShowEnergy((int)Me.Energy, DataCenter.Instance.myTotalHealthPoint, "TXT_Match_EntranceFee");
		}
		if (stadiumButton.Child("RedTip") is { } badge)
			badge.Active = !IsCareerSelected && PVEServer.Instance.recoverEnergyFlag;
		matchButton.Get<Image>()!.Gray = gray ? 1 : 0;
	}

	/// <summary>Returns the names of both game modes, with the selected one in gold.</summary>
	static string FormatModes(string selectedMode, string otherMode) =>
		PVEManager.EnablePVE ? $"<color=#FFE28A>{selectedMode}</color> / {otherMode}" : selectedMode;

	void ShowCareerLocation(GameSceneManager.SceneName scene)
	{
		var (icon, text) = scene switch
		{
			GameSceneManager.SceneName.PVE_ST => ("UI/Main/icon_square_Beach", "TXT_PVE_Entrance_Directions_Beach"),
			GameSceneManager.SceneName.PVE_SB => ("UI/Main/icon_square_Nighttown", "TXT_PVE_Entrance_Directions_Nighttown"),
			_ => ("UI/Main/icon_square", "TXT_PVE_Entrance_Directions"),
		};
		this.SetSprite("SquareIcon", icon);
		SetTextId("StadiumName", text);
	}

	void SetTextId(string name, string textId)
	{
		if (Node.Get<Text>(name) is { } label)
			(label.Value, label.Id) = ("", textId);
	}

	void ShowEnergy(int energy, int max, string textId)
	{
		this.ReplaceText("HealthPoint", energy.ToString(CultureInfo.InvariantCulture));
		this.ReplaceText("HealthPoint2", $"/{max}");
		if (Node.FindChildRecursive("EntranceFee")?.Child("Text")?.Get<Text>() is { } label)
			label.Value = TextManager.Instance[textId];
	}

	void OnMatchButton()
	{
		if (Tutorial.IsPracticeMatch)
		{
			DataCenter.Instance.SetMatchStadium(StadiumManager.Instance.SelectedStadiumId, 0);
			ViewManager.Instance.SwitchView(ViewID.MatchView, VC_Match.Matchmaking);
			return;
		}
		var career = PVEServer.Instance;
		if (!PVEManager.EnablePVE || !IsCareerSelected)
		{
			// The match takes place in the new stadium, so announce it first.
			if (!GetPart<HubNews>().TryAnnounceStadium(() => StartRoutine(EnterNewStadium())))
				EnterStadium();
		}
		else if ((career.SelectBaseLevel >= career.PlayerBaseLevel || career.energy < 1) && career.AllLevelComplete())
			PveUtility.CelebrateAllLevelsWon();
		else if (career.energy < 1)
			Win_PveEnergy.Open(OnPveEnergyWindowClosed);
		else
			PVEManager.Instance.Play();
	}

	IEnumerator EnterNewStadium()
	{
		yield return null;
		// The announcement also closes if the player accepts a friend's invitation or loses the connection.
		if (IsCurrent && ViewManager.Instance.windowsCount == 0 && Connection.Instance.IsConnected)
			EnterStadium();
	}

	/// <summary>Starts an online match, even if the match button is set to career mode.</summary>
	internal void EnterStadium(ChallengeMsg? searchRequest = null)
	{
		var stadiums = StadiumManager.Instance;
		// A match between friends shouldn't fail because of the entry fee. If the player can't afford their selected stadium, use the best
		// one that they can afford.
		var affordableStadium = searchRequest is { ChallengeType: ChallengeType.ChallengeNone }
			? stadiums.StadiumItems.LastOrDefault(s => s.Id <= stadiums.SelectedStadiumId && s.EntryFees <= Me.CoinCount)
			: null;
		if ((affordableStadium ?? stadiums.GetSelectedStadiumItem()) is { } stadium)
			EnterMatch(stadium.EntryFees, stadium.Id, searchRequest);
	}

	/// <summary>
	/// Starts matchmaking if the player can pay the entry fee. Players without energy can play too, but see a warning first, unless a
	/// friend is waiting for them.
	/// </summary>
	public void EnterMatch(uint entryFees, uint id, ChallengeMsg? searchRequest = null)
	{
		// Don't let a friend wait while the player reads about their winning streak or missing energy.
		var isWithFriend = searchRequest is { Room.Length: > 0, ChallengeType: ChallengeType.ChallengeNone };
		if (!isWithFriend && WinningStreak.AskBeforeMatch(() => EnterMatch(entryFees, id, searchRequest)))
			return;
		DataCenter.Instance.SetMatchStadium(id, entryFees);
		if (Me.CoinCount < entryFees)
			Win_LackAssets.Open(GetAssetsType.Coin);
		else if (Me.Energy != 0 || isWithFriend || VC_StadiumView.isShowEnergy || !Assets.Exists("UIPrefab/Window/" + WindowID.Win_Energy))
		{
			VC_StadiumView.SetEnergyWarningShown(false);
			MatchButton!.Get<Button>()!.Interactable = false;
			ViewStartCourtine(Enter(searchRequest));
		}
		else
			ViewManager.Instance.OpenWindow(WindowID.Win_Energy, closeOther: true);
	}

	IEnumerator Enter(ChallengeMsg? searchRequest)
	{
		if (Me.Energy != 0)
		{
			yield return null;
			this.ReplaceText("HealthPoint", (Me.Energy - 1).ToString(CultureInfo.InvariantCulture));
		}
		if (ViewManager.Instance.CurrentViewID == ViewID.MatchView)
			Log.Error("re switch to match view,will cause cant match");
		else
			VC_Match.Enter(searchRequest);
	}

	void OnPveEnergyWindowClosed()
	{
		SetStadiumInfo();
		if (PVEServer.Instance.energy < 1)
			ViewStartCourtine(SwitchToOnlineMode());
	}

	/// <summary>Accepts another player's invitation to a match.</summary>
	public static void JoinFriend(string friendName)
	{
		if (Tutorial.IsPracticeMatch)
		{
			Tutorial.End();
			ViewManager.Instance.SwitchView(ViewID.MainView);
		}
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			VC_PveBack.Open(() => MonoHelper.StartRoutine(OpenHubAndJoin(friendName)));
		else if (ViewManager.Instance.CurrentVcs.OfType<VC_Match>().FirstOrDefault() is { } matchView)
			matchView.SearchAgain(VC_Match.InvitationTo(friendName));
		else
			MonoHelper.StartRoutine(OpenHubAndJoin(friendName));
	}

	static IEnumerator OpenHubAndJoin(string friendName)
	{
		if (ViewManager.Instance.CurrentViewID != ViewID.MainView)
			ViewManager.Instance.SwitchView(ViewID.MainView);
		yield return null;
		ViewManager.Instance.CurrentVcs.OfType<HubMatch>().FirstOrDefault()?.EnterStadium(VC_Match.InvitationTo(friendName));
	}

	/// <summary>Opens the hub, selects online matches instead of the career, and starts a match.</summary>
	public static void PlayOnline()
	{
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		MonoHelper.StartRoutine(GoOnline());

		static IEnumerator GoOnline()
		{
			yield return ViewManager.Instance.SwitchTourMatchScene();
			ViewManager.Instance.SwitchView(ViewID.MainView);
			yield return null;
			ViewManager.Instance.CurrentVcs.OfType<HubMatch>().FirstOrDefault()?.OnMatchButton();
		}
	}

	/// <summary>Sets the match button to online matches.</summary>
	internal void SelectOnlineMode()
	{
		if (IsCareerSelected)
			ViewStartCourtine(SwitchToOnlineMode());
	}

	IEnumerator SwitchToOnlineMode()
	{
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		yield return ViewManager.Instance.SwitchTourMatchScene();
		SetStadiumInfo();
	}

	/// <summary>Opens the page on which the player selects a game mode, or the list of stadiums if the career is disabled.</summary>
	static void OnSelectGame() => OpenSelectionView(PVEManager.EnablePVE ? ViewID.GameSelectView : ViewID.StadiumsView);

	/// <summary>Announces the next stadium if the player has just unlocked it. Otherwise, opens the choice of stadiums.</summary>
	void OnNextStadium()
	{
		if (Clock.Now >= cardIgnoredUntil && !GetPart<HubNews>().TryAnnounceStadium())
			OnSelectGame();
	}

	internal static void OpenSelectionView(string view)
	{
		ViewManager.Instance.SwitchView(view);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenMatchView));
	}
}
