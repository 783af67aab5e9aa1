/*
 * Runs the form in which a new player picks a name and gender and has the account created. OnOpen
 * fills the name lists, connects the controls, hides other nodes and suggests a name, which a
 * saved draft then replaces. Submit checks the input and sends the request, and ReciveMessage
 * handles the answer: a refusal unlocks the buttons, while an accepted login opens the loading
 * window. The profile message then leads to StartTutorial, which closes this window. OnClose
 * brings the hidden nodes back and stores the input as a draft.
 */
using System.Collections;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets a new player choose their name and gender.</summary>
public sealed class Win_Register : UIWindowBase
{
	const float HintDelay = 0.2f, PulsePause = 2, PulseTime = 1;

	static readonly string[] hiddenWhileOpen = ["VC_MainMenu", "MyPlayer", "OppPlayer"];

	readonly List<string> zhFirstNameList = [], zhSecondNameList = [], enFirstNameList = [], enSecondNameList = [];
	readonly List<Node> hiddenNodes = [];
	InputField nameInput = null!;
	Text placeholder = null!;
	Node particle = null!, fingerGuideButton = null!;
	Button ensureBtn = null!;
	Button[] genderButtons = null!;
	/// <summary>
	/// Stays empty until the player taps a gender or a draft is restored, even though the male
	/// button is already shown as selected. Submit and OnClose both treat empty as male.
	/// </summary>
	string playerSex = "";
	bool isOldPlayer;

	public override bool EscKeyBack => false;

	public static void Open(bool oldPlayer = false) => ViewManager.Instance.OpenWindow(WindowID.Win_Register, [oldPlayer]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SoundsManger.Instance.Play(SoundID.Bg_Menu1, true, true);
		ReadNames();
		SetUpControls();
		HideBackground();
		isOldPlayer = paras.Get<bool>(0);
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		Game.Instance.SendExternalMsg(new RequestDefaultUserName());
		ShowGender(male: true);
		RandomName();
		// Comes after ShowGender and RandomName, so that the draft overrides the default gender
		// and the random name.
		if (DataCenter.Instance.RegistrationDraft is { } draft)
		{
			nameInput.Value = draft.Name;
			SelectGender(draft.Male);
		}
		WindowStartCourtine(PulsePlaceholder());
	}

	void ReadNames()
	{
		foreach (var row in ReadExcel.Rows("DataDesign/Name"))
			if (row.Has("family_name") && row.Has("given_name"))
			{
				var english = row.Flag("english");
				(english ? enFirstNameList : zhFirstNameList).Add(row.Text("family_name"));
				(english ? enSecondNameList : zhSecondNameList).Add(row.Text("given_name"));
			}
	}

	void SetUpControls()
	{
		nameInput = Node.Get<InputField>("NameFiled")!;
		placeholder = Node.Get<Text>("Placeholder")!;
		placeholder.Value = TextManager.Instance[Texts.EnterName];
		particle = Node.FindChildRecursive("ContactPoint2")!;
		fingerGuideButton = Node.FindChildRecursive("FingerGuideButton")!;
		particle.Active = fingerGuideButton.Active = false;

		Node.Get<Button>("RandomButton")!.SetClick(RandomName);
		ensureBtn = Node.Get<Button>("EnsureButton")!;
		ensureBtn.Label!.Value = TextManager.Instance[Texts.ConfirmName];
		ensureBtn.SetClick(Submit);
		nameInput.Submitted += ensureBtn.Click;
		this.SetButton("EnterCodeButton", null, () => AccountCode.Enter(LogInWithCode));
		this.SetShown("EnterCodeButton", AccountCode.Available);
		genderButtons = [.. new[] { "ManBtn1", "ManBtn2", "WomenBtn1", "WomenBtn2" }.Select(name => Node.Get<Button>(name)!)];
		foreach (var button in genderButtons)
		{
			var male = button.Node.Name.StartsWith("Man");
			button.SetClick(() => SelectGender(male));
		}
	}

	/// <summary>Logs in with the account whose code the player has entered, instead of creating a new account.</summary>
	void LogInWithCode()
	{
		CloseWindow();
		DataCenter.Instance.SetLoginType(LoginType.Velmora);
		VC_Login.Retry();
	}

	void HideBackground()
	{
		// Only nodes that were active are remembered, so OnClose doesn't show a node that was
		// already hidden before.
		foreach (var name in hiddenWhileOpen)
			if (World.Find(name) is { Active: true } node)
			{
				node.Active = false;
				hiddenNodes.Add(node);
			}
	}

	// Only suggest Chinese names if the game's language is Chinese.
	void RandomName()
	{
		// Without English names, the Chinese list is used in any language; without Chinese names,
		// the English list. If both are filled, "zhs" and "zht" get a Chinese name when Next(2)
		// returns 0, so about half the time, and other languages get an English one.
		var isChinese = zhFirstNameList.Count > 0
			&& (enFirstNameList.Count == 0 || TextManager.Instance.GetLangStr() is "zhs" or "zht" && Chance.Visual.Next(2) == 0);
		nameInput.Value = CoordinateSysExt.RandomGet(isChinese ? zhFirstNameList : enFirstNameList)
			+ CoordinateSysExt.RandomGet(isChinese ? zhSecondNameList : enSecondNameList);
	}

	void SelectGender(bool male)
	{
		playerSex = male ? "male" : "female";
		ShowGender(male);
	}

	// Shows which gender the player has selected. Each gender has one button for the selected and one for the unselected state.
	void ShowGender(bool male)
	{
		// For male, this shows ManBtn1 and WomenBtn2; for female, ManBtn2 and WomenBtn1. So two of
		// the four buttons are active at a time.
		foreach (var button in genderButtons)
			button.Node.Active = button.Node.Name == (male ? "ManBtn1" : "ManBtn2") || button.Node.Name == (male ? "WomenBtn2" : "WomenBtn1");
	}

	void Submit()
	{
		if (ViewManager.Instance.IsWindowOpen(WindowID.Win_FingerGuid))
			return;
		if (playerSex.Length == 0)
			playerSex = "male";
		if (nameInput.Value.Length == 0)
		{
			fingerGuideButton.Active = true;
			FingerGuide.Show(fingerGuideButton, null, FingerGuide.MyDirection.up, false, OnFingerTapped);
			return;
		}
		if (!PlayerName.IsValid(nameInput.Value))
		{
			ShowHint(Texts.NameRules);
			return;
		}
		sendRegisterMsg();
		SdkLogManager.LoginBeginTutorial();
	}

	void OnFingerTapped()
	{
		FingerGuide.CloseBlock();
		fingerGuideButton.Active = false;
		nameInput.Focus();
	}

	void sendRegisterMsg()
	{
		var request = VC_Login.CreateRequest();
		// Send an empty token to request a new account, but keep the old token on this device until the server has created the account.
		if (DataCenter.Instance.loginType == LoginType.Velmora)
			request.DeviceToken = "";
		(request.Nickname, request.Gender, request.HeadIcon) = (nameInput.Value, playerSex, "Icon_AvatarMale1");
		Game.Instance.SendExternalMsg(request);
		// Prevents a second request while the first is pending. Only a refusal enables the buttons
		// again, because a successful login ends with the window closing.
		SetButtonsEnabled(false);
	}

	void SetButtonsEnabled(bool enabled)
	{
		foreach (var button in genderButtons.Append(ensureBtn))
			button.Interactable = enabled;
	}

	// Shows why the name was rejected, then selects the input field so that the player can enter another name.
	void ShowHint(string textId) => RegisterTimer(HintDelay, () => Win_Hint.Open(TextManager.Instance[textId], nameInput.Focus));

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			// This guarded case must stay above the plain OpLogin case, which treats every other
			// login answer as a success.
			case OPCODE_GAME.OpLogin when (LoginMsg)message is { State: E_LOGIN_STATES.LsLoginFailed } refusal:
				Log.Note($"Not registered: {refusal.Error}");
				if (refusal.Error == E_LOGIN_ERROR.LeNeedNickname)
					ShowHint(Texts.NameRefused);
				// Keep the name in the input field after any other error, because the server's response doesn't contain it.
				if (refusal.Error is E_LOGIN_ERROR.LeNeedGender or E_LOGIN_ERROR.LeNeedNickname)
					nameInput.Value = refusal.Nickname;
				SetButtonsEnabled(true);
				break;
			case OPCODE_GAME.OpLogin: HandleRegistered((LoginMsg)message); break;
			case OPCODE_GAME.OpLoadProfile:
				if (isOldPlayer)
					Game.Instance.SendExternalMsg(new OldPlayerMsg());
				MonoHelper.WaitFrame(1, StartTutorial);
				break;
		}
	}

	static void HandleRegistered(LoginMsg answer)
	{
		Archive.SetIsShowGradingView(false);
		Tips.Instance.Clear();
		ReceiveRewardHandler.Reset(answer.Id);
		Log.Note("Registered");
		AdsManager.Instance.LoadInterstitialAdsRecord(true);
		Archive.SetNeedPVEGuide($"{answer.Id}_1");
		ViewManager.Instance.OpenWindow(WindowID.Win_CircleLoading);
	}

	void StartTutorial()
	{
		Archive.SetGuideRound(0);
		Archive.SetGuidLevel(GuidLevel.MatchGuide);
		ViewManager.Instance.CloseCircleLoadingWindow();
		CloseWindow();
		// Must follow CloseWindow: OnClose saves the input as a draft, and this discards it now
		// that the account exists.
		DataCenter.Instance.SaveRegistrationDraft(null);
	}

	public override void OnRenderUpdate()
	{
		// A focused field doesn't count as missing, so nothing is flagged while the player types.
		// Graying the button leaves Interactable unchanged, because a click with an empty name is
		// what makes Submit point the finger at the field.
		var isNameMissing = !nameInput.IsFocused && nameInput.Value.Length == 0;
		ensureBtn.Get<Image>()!.Gray = isNameMissing ? 1 : 0;
		particle.Active = isNameMissing;
	}

	// Makes the placeholder of the empty name field pulse.
	IEnumerator PulsePlaceholder()
	{
		var colour = placeholder.Colour;
		while (true)
		{
			// The loop doesn't wait for the tween, so a pulse starts every 2 seconds and also
			// lasts 2; a shorter pause would make pulses overlap. The alpha goes from 1 at share 0
			// to 0 at share 0.5 and back to 1 at share 1.
			yield return Wait.Seconds(PulsePause);
			Tween.Run(2 * PulseTime, share => placeholder.Colour = colour.WithAlpha(MathF.Abs(1 - 2 * share)));
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		foreach (var node in hiddenNodes)
			if (!node.Gone)
				node.Active = true;
		hiddenNodes.Clear();
		DataCenter.Instance.SaveRegistrationDraft((nameInput.Value, playerSex != "female"));
	}
}
