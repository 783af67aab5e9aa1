/*
 * Fills the bar with the player's name, level, fans and money, and ties the hub's keys to their
 * screens. BindTopBar has to run before ShowPlayerLevel, which scales the level bar by the width
 * measured there. The badges combine first-visit flags from Archive with what the managers report
 * as new, and the key handlers clear those flags on the way out. The chat line is drawn by
 * ShowLine alone, which also notes in ChatManager whether the world or the club is on show.
 * MultiLanguage writes the labels again and calls the methods whose texts are put together from
 * values.
 */
using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Who the player is and what he has, the keys to the other screens with their badges, and the last line of the chat.
partial class VC_MainMenu
{
	/// <summary>
	/// Width of the level bar when full.
	/// </summary>
	float expImageLength;
	Button? headImageButton;

	void BindTopBar()
	{
		OnClick("SettingsButton", () => Open(WindowID.Win_Settings, false));
		// Taken before the bar is first scaled: measured later, the shrunken width would pass for
		// the full one.
		expImageLength = Node.Find("PlayerLevel")?.Find("ExpImage")?.Rect?.Width ?? 0;
		headImageButton = Node.Get<Button>("HeadImage");
		headImageButton?.SetClick(HeadImageButton);
		if (headImageButton?.Node.GetBelow<RawImage>() is { } face)
			face.Texture = HeadSculpture.Instance?.myHeadRt;
		OnClick("PlusCoin", () => LackOf("TXT_00034", GetAssetsType.Coin));
		OnClick("PlusDiamond", () => LackOf("TXT_00035", GetAssetsType.Gem));
		ShowFans();
	}

	static void LackOf(string what, GetAssetsType type) => Open(WindowID.Win_LackAssets, false, $"{(string)TextManager.Instance["TXT_00100"]} {(string)TextManager.Instance[what]}", type);

	void RefreshPlayerBaseInfo()
	{
		Write("PlayerNameText", Me.Nickname);
		SetStadiumInfo();
	}

	static string Count(uint value) => GetValueHelper.Instance.GetValue((int)value);

	void ShowFans()
	{
		Write("FansCount", Count(Me.Fans));
		Node.GetBelow<NextStadium>()?.Show((int)Me.Fans);
	}

	/// <summary>What is still flying to its counter is not in it yet.</summary>
	public void ShowMoney()
	{
		// With 500 coins owned and 200 in flight the counter shows 300. Without a MainView nothing
		// counts as underway.
		var (coins, diamonds) = MainView.Instance?.Underway ?? default;
		// Held at 0 because a negative number cast to uint would turn into a huge one.
		Write("CoinCount", Count((uint)Math.Max(0, Me.CoinCount - coins)));
		Write("DiamondCount", Count((uint)Math.Max(0, Me.Diamond - diamonds)));
	}

	/// <summary>The bar is parted into the matches that the level needs.</summary>
	void ShowPlayerLevel(int lv, int exp)
	{
		if (Node.Find("PlayerLevel") is not { } area || area.Find("ExpImage") is not { Rect: { } bar } image)
			return;
		Write("LvText", lv.ToString(CultureInfo.InvariantCulture));
		var needed = PlayerLevelManager.Instance.GetUpgradeExp(lv);
		// A length of 200 with 3 of 5 points gives 120.
		bar.Width = expImageLength * exp / needed;
		if (image.Find("FadeImage") is { } fade)
			fade.Active = exp != 0;
		// The method runs again for new levels, so the old marks go first. They are copied to an
		// array because destroying them changes the list of children.
		foreach (var old in image.Children.Where(c => c.Name.Contains("LoseWindowExpBar")).ToArray())
			old.Destroy();
		// Marks stand only between the parts: 5 points over a length of 200 put them at 40, 80,
		// 120 and 160.
		for (var i = 1; i < needed; i++)
			if (Assets.Spawn("UIPrefab/LoseWindowExpBar", image) is { Rect: { } part })
			{
				part.AnchoredPosition = part.AnchoredPosition with { X = expImageLength * i / needed };
				// Half the prefab's width, and 72 percent of the whole area's height rather than
				// the bar's.
				part.Size = new(part.Width / 2, area.Rect!.Height * 0.72f);
			}
	}

	void HeadImageButton()
	{
		EventLog.LogEvent("profile_click");
		// The window waits for the details of the player, which ShowProfile takes up; it also
		// closes the loading circle.
		Game.Instance.SendExternalMsg(new MyDetailedInfo { UserId = Me.Id });
		ViewManager.Instance.OpenCircleLoadingWindow();
		// Locked for a moment, so that quick taps do not send the request again.
		EnableHead(false);
		Later(1, () => EnableHead(true));
	}

	void EnableHead(bool enabled)
	{
		if (headImageButton != null)
			headImageButton.Interactable = enabled;
	}

	protected override void OnEnabled()
	{
		// The head wakes with a delay when the menu returns, but is locked at once in OnDisabled.
		Later(2, () => EnableHead(true));
		ShowBagModel(true);
	}

	protected override void OnDisabled()
	{
		EnableHead(false);
		ShowBagModel(false);
	}

	void ShowProfile(MyDetailedInfo info)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		// Kept even when the window below does not exist.
		DataCenter.Instance.myDetailedInfo = info;
		if (!Assets.Exists("UIPrefab/Window/" + WindowID.Win_PlayerInfoView))
		{
			SaySoon();
			return;
		}
		PlayCamera("Cam_Profile");
		// The hub's main view is hidden while the profile is open.
		if (MainView.Instance is { } main)
			main.Node.Active = false;
		ViewManager.Instance.OpenWindow(WindowID.Win_PlayerInfoView, false, info);
	}

	// Keys

	void BindNavigation()
	{
		OnClick("PowerButton", OnSkillButtonClick);
		OnClick("RankingButton", OnRankingButtonClick);
		OnClick("VC_StoreButton", OnStoreButtonClick);
		OnClick("ChatButton", OpenChat);
		OnClick("Email", () => Open(WindowID.Win_Email, false));
		OnClick("ActivitiesButton", () =>
		{
			// Records the visit, so InitMarks does not light the hint again next time.
			Archive.SetFirstOpenActivity();
			Show("ActivitiesFirstTipImage", false);
			EventLog.LogEvent("events_click");
			Open(WindowID.Win_ActivitiesGiftBag, false);
		});
		// Each of the two keys is visible only while its own line is shown, so a tap on it leads
		// to the other one.
		OnClick("WorldButton", TurnChatLine);
		OnClick("ChatClubButton", ShowWorldChatText);
		ShowMails();
	}

	void RefreshEquipButton()
	{
		var open = DataCenter.Instance.UnlockedMaxStaNum > 1;
		Show("EquipButton", open);
		if (open)
			OnClick("EquipButton", OnEquipButtonClick);
	}

	static void OnEquipButtonClick()
	{
		// Until the equipment is loaded the tap does nothing.
		if (!EquipManager.Instance.Inited)
			return;
		// The message goes out before the change of view, and only if that view exists.
		if (Assets.Exists("UIPrefab/Views/" + ViewID.PlayerShowView))
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenEquipView));
		Go(ViewID.PlayerShowView);
	}

	static void OnSkillButtonClick()
	{
		Archive.SetFirstOpenSkill();
		Go(ViewID.SkillView);
	}

	static void OnRankingButtonClick()
	{
		Archive.SetFirstOpenRank();
		// The first visit starts the league's guide; a step already reached is left alone.
		if (Archive.GetLeagueGuideStep() == 0)
			Archive.SetLeagueIsGuideStep(1);
		DataCenter.Instance.isShowLeague = false;
		if (Assets.Exists("UIPrefab/Views/" + ViewID.RankingView1))
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenRankingView));
		Go(ViewID.RankingView1);
	}

	void OnStoreButtonClick()
	{
		Archive.SetFirstOpenStore();
		// With chests waiting the store opens at their part and the dot goes out at once;
		// otherwise it opens at its usual place.
		if (ChestManager.Instance.RedTipChest < 1)
		{
			Go(ViewID.NewStoreView);
			return;
		}
		Show("StoreRedTipImage", false);
		Go(ViewID.NewStoreView, StorePart.ChestStore);
	}

	// Badges

	void UpdateEquipTip()
	{
		var tips = Tips.Instance;
		// Read before it is set: the badge is lit for this first pass whatever else is new, and
		// from the next one on only real news light it.
		var never = Archive.GetFirstOpenEquip();
		if (never)
			Archive.SetFirstOpenEquip();
		// The condition on the stadiums binds to HaveNewEquip alone; costumes, jerseys and numbers
		// light the badge without it.
		if (Node.Find("EquipButton")?.Find("RedTipImage") is { } badge)
			badge.Active = never || tips.HaveNewEquip() && DataCenter.Instance.UnlockedMaxStaNum > 1
				|| tips.HaveNewCompCostume() || tips.HaveNewJersey() || tips.HaveNewBA() || tips.NumberHasNew();
	}

	void SkillTip()
	{
		// Before the skills are loaded both marks stay as they are.
		if (!SkillManager.Instance.inited)
			return;
		if (!Archive.GetFirstOpenSkill())
			Tips.Instance.CheckStadiumChange();
		var news = Archive.GetFirstOpenSkill() || Tips.Instance.HaveNewSkill();
		Show("NewSkillImage", news);
		// One empty half of an opened groove is enough: a keeper skill 12 beside a shooting skill
		// 0 lights the mark.
		Show("SkillTipImage", SkillManager.Instance.GetGrooves().Any(static g => g is { GrooveState: GrooveState.Opened } and ({ KeepSkillId: 0 } or { ShootSkillId: 0 })));
	}

	void RefreshStoreBadge()
	{
		var store = StoreManager.Instance;
		// A store never visited counts as news by itself; after that both the recharge and the
		// card are needed.
		var news = Archive.GetFirstOpenStore() || store.HaveRecharge && store.CanTakeNoAdsCard;
		Show("NewStoreImage", news);
		// What costs a film is no gift that waits.
		var free = (IapPackManager.Instance.NotBuyFreePack(true) ? 1 : 0) + (IapPackManager.Instance.NotBuyFreePack(false) ? 1 : 0);
		// The sum is 0, 1 or 2, one for each kind of free pack; at 0 the badge is hidden.
		Write("ChestCountText", free.ToString(CultureInfo.InvariantCulture));
		Show("StoreRedTipImage", free > 0);
	}

	void ShowMails()
	{
		var unread = EmailManager.Instance.GetUnreadEmailCount();
		Show("EmailTip", unread > 0);
		Write("EmailCountText", unread.ToString(CultureInfo.InvariantCulture));
	}

	void MultiLanguage()
	{
		SkillTip();
		WriteId("PlayButtonName1", "TXT_00642");
		WriteId("ClubButtonName", "TXT_00645");
		WriteId("LeagueButtonName", "TXT_00646");
		WriteId("ShopButtonName", "TXT_00648");
		WriteId("PowerButtonName", "TXT_00643");
		WriteId("EqupmentButtonName", "TXT_01022");
		WriteId("TaskText", "TXT_DailyTaskTitle");
		WriteId("CartasInfoText", "TXT_00689");
		WriteId("ActivitiesText", "TXT_00619");
		// These texts mix words with values, so their own methods build them again.
		UpdateLeagueRank();
		WriteFansToGo();
		NameOffers();
		NameBag();
	}

	// Chat

	static void OpenChat() => Open(WindowID.Win_Chat, false);

	// The line turns between the world's words and the club's; without a club there is nothing to turn to.
	void TurnChatLine()
	{
		if (!DataCenter.Instance.IsInClub)
			OpenChat();
		else
			ShowClubChatText();
	}

	void ShowChatLine()
	{
		// The choice is kept in ChatManager, so the line comes back as it was last turned.
		if (ChatManager.Instance.MainChatType == ChatType.Club)
			ShowClubChatText();
		else
			ShowWorldChatText();
	}

	void ShowWorldChatText() => ShowLine(ChatType.World, ChatManager.Instance.LastWorldMsg);

	void ShowClubChatText() => ShowLine(ChatType.Club, ChatManager.Instance.LastClubMsg);

	void ShowLine(ChatType type, IMessage? last)
	{
		ChatManager.Instance.MainChatType = type;
		Show("WorldButton", type == ChatType.World);
		Show("ChatClubButton", type == ChatType.Club);
		// Both texts are emptied first: words use one and emojis the other, and the last message
		// would otherwise remain beside the new one.
		Show("NewMessageText 2", false);
		Write("NewMessageText", "");
		Show("NoMessageText", last == null);
		// No message matches no case and leaves only the hint for an empty chat.
		switch (last)
		{
			case ChatMsg chat: ShowSaid(chat.Name, chat.MessageContent, chat.ContentType); break;
			case ClubChatMsg chat: ShowSaid(chat.Name, chat.MessageContent, chat.ContentType); break;
			case ClubChatSysMsg system: Say(ChatManager.Instance.getClubSysMessage(system)); break;
			case InviteFightMsg fight: Say(TellFight(fight)); break;
		}
	}

	void ShowSaid(string name, string content, ChatContentType type)
	{
		if (type == ChatContentType.Text)
		{
			Say($"{name} : {content}");
			return;
		}
		// For any other type the content is the name of a picture, drawn beside the sender's name.
		Show("NewMessageText 2", true);
		Write("NewMessageText 2", name + " : ");
		if (Node.Find("NewMessageText 2")?.GetBelow<Image>() is { } emoji)
			emoji.Sprite = SpritePool.Instance.GetSprite("UI/Emoji/" + content);
	}

	void Say(string text) => Write("NewMessageText", text);

	static string TellFight(InviteFightMsg fight)
	{
		// A fight without a state, or one that did not end normally, reads as an invitation.
		if (fight.InviteFightGameState is not { FightPhase: InviteFightPhase.NormalExit } end)
			return $"{fight.InviterName}:{(string)TextManager.Instance["TXT_00512"]}";
		// The winner is named first with his score: an inviter with 2 against 3 comes second, as 3
		// and 2. A draw also names the responder first.
		return end.ResponserScore < end.InviterScore
			? string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00527"], fight.InviterName, fight.ResponerName, end.InviterScore, end.ResponserScore)
			: string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00527"], fight.ResponerName, fight.InviterName, end.ResponserScore, end.InviterScore);
	}
}
