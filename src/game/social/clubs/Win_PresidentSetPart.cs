using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The tab in which the president of a club changes its settings. All changes except the club's name are saved when the president leaves
/// the tab.
/// </summary>
public sealed class Win_PresidentSetPart : ViewComponetBase
{
	/// <summary>The club's data as saved on the server.</summary>
	ClubRecord club = new();

	/// <summary>A copy of the club's data with the president's unsaved changes.</summary>
	ClubRecord edited = new();

	/// <summary>The new club name that the president has requested. If the server rejects it, the response contains the old name.</summary>
	string requestedName = "";

	static ClubRecord? Club => DataCenter.Instance.Login.myClubDataMsg?.Club;

	InputField NameField => Node.Get<InputField>("ClubNameInputField")!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("EditorButton", null, EditName);
		this.SetButton("ConfirmChangeNameButton", null, RequestName);
		this.SetButton("DissolveButton", null, static () =>
			Win_OtherMemberSetPart.Ask(Texts.DissolveClubQuestion, Texts.DissolveClub, static club => new DissolveClubMsg { ClubId = club }));
		NameField.CharacterLimit = DataCenter.Instance.Login.clubConfigMsg?.ClubNameLength ?? 0;
		var descriptionField = Node.Get<InputField>("DescribeInputField")!;
		descriptionField.Ended += text =>
		{
			if (text.Trim().Length > 0 || Club is not { NoticeBoard: { Length: > 0 } old })
				return;
			descriptionField.Value = old;
			ClubHelper.Hint(Texts.EnterClubDescription);
		};
		Load();
	}

	void Load()
	{
		(club, edited) = (Club?.Clone() ?? new(), Club?.Clone() ?? new());
		Node.GetBelow<EmblemPicker>()!.Edit(edited, () =>
		{
			ClubHelper.ShowEmblem(Node.FindChildRecursive("Emblem")!, edited);
			ShowCard();
		});
		Node.GetBelow<ClubSettingsForm>()!.Edit(edited, canClose: true, ShowCard);
		ShowName(editing: false);
	}

	/// <summary>Shows the club's edited emblem and settings in the header of the club page, before they are saved.</summary>
	public void ShowCard()
	{
		if (Node.Active)
			Node.GetAbove<Win_ClubContainer>()?.Node.GetBelow<VC_ClubInfoHeader>()?.SetClubInfo(edited, null);
	}

	public void ApplyChange()
	{
		Node.GetBelow<ClubSettingsForm>()!.SaveToRecord();
		// If the new description of the club is empty, keep the old one.
		if (edited.NoticeBoard.Length == 0)
			edited.NoticeBoard = club.NoticeBoard;
		if (edited.NoticeBoard == club.NoticeBoard && edited.JoinSwitch == club.JoinSwitch && edited.JoinCondition == club.JoinCondition
			&& (edited.Flag1, edited.Flag1Color, edited.Flag2, edited.Flag2Color) == (club.Flag1, club.Flag1Color, club.Flag2, club.Flag2Color))
			return;
		Game.Instance.SendWhenConnected(new ClubChangeBaseSetMsg
		{
			JoinSwitch = new() { JoinSwitch = edited.JoinSwitch, JoinCondition = edited.JoinCondition },
			NoticeBoard = new() { NoticeBoard = edited.NoticeBoard },
			Nation = new() { Nation = edited.Nation },
			Flag = new() { Flag1 = edited.Flag1, Flag1Color = edited.Flag1Color, Flag2 = edited.Flag2, Flag2Color = edited.Flag2Color },
		});
	}

	// The club's name

	void ShowName(bool editing)
	{
		this.SetText("CurrentClubNameText", Club?.ClubName ?? "", !editing);
		this.SetShown("EditorButton", !editing);
		this.SetShown("ClubNameInputField", editing);
		this.SetShown("ConfirmChangeNameButton", editing);
	}

	void EditName()
	{
		if (Club is { ChangeNameRemainTime: > 0 and var wait })
		{
			Win_Hint.Open(TextManager.Instance.Fill("TXT_Club_ChangeNameTip", TimeHelper.FormatWait(TimeSpan.FromSeconds(wait))));
			return;
		}
		ShowName(editing: true);
		NameField.Value = Club?.ClubName ?? "";
	}

	void RequestName()
	{
		var name = NameField.Value.Trim();
		if (name.Length == 0)
		{
			ClubHelper.Hint(Texts.EnterClubName);
			return;
		}
		ShowName(editing: false);
		if (name != Club?.ClubName)
			ConfirmBox.Ask($"{name}\n{(string)TextManager.Instance["TXT_Club_ChangeNameTipBottom"]}", TextManager.Instance[Texts.ConfirmWithOk],
				() => Game.Instance.SendExternalMsg(new ClubChangeNameMsg { Name = requestedName = name }),
				TextManager.Instance["TXT_Club_ChangeNameTitle"]);
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClubChangeNameMsg answer:
				ShowName(editing: false);
				edited.ClubName = answer.Name;
				ShowCard();
				// Only show an error if the local player has requested the new club name, because all members get this message.
				if (requestedName.Length > 0 && answer.Name != requestedName)
					ClubHelper.Hint(Texts.NameRefused);
				break;
			// Load the club's settings again, because the server may have changed them.
			case ClubChangeBaseSetMsg when !Node.Active:
				Load();
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		SaveIfOpen();
	}

	/// <summary>Saves the club's settings when the player closes the game.</summary>
	protected override void OnQuit() => SaveIfOpen();

	void SaveIfOpen()
	{
		if (Node.Active)
			ApplyChange();
	}
}
