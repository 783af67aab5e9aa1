using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window in which the player creates a club, which costs diamonds.</summary>
public sealed class Win_CreatClubView : UIWindowBase
{
	/// <summary>
	/// How long to wait before telling the player that their club couldn't be created, in seconds. Some servers report a failure and
	/// then send the new club anyway.
	/// </summary>
	const float RefusalDelay = 1;

	readonly ClubRecord club = new() { JoinSwitch = JoinSwitch.JoinOn };
	bool hadClub;

	static DataCenter Data => DataCenter.Instance;

	static int Price => Data.Login.clubConfigMsg?.CreateClubCost ?? 0;

	InputField NameField => Node.Get<InputField>("ClubNameInputField")!;

	ClubSettingsForm SettingsForm => Node.GetBelow<ClubSettingsForm>()!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		hadClub = Data.Login.IsInClub;
		this.SetButton("BackButton", null, CloseWindow);
		this.SetButton("CreateClubButton", null, CreateClubFun);
		this.SetText("DiamondNeededText", Price.ToString(CultureInfo.InvariantCulture));
		var maxLength = Data.Login.clubConfigMsg?.ClubNameLength ?? 0;
		NameField.CharacterLimit = maxLength;
		NameField.Changed += name => ShowLength(name.Length, maxLength);
		ShowLength(0, maxLength);
		EmblemPicker.Randomize(club);
		Node.GetBelow<EmblemPicker>()!.Edit(club, ShowEmblem);
		SettingsForm.Edit(club, canClose: false);
	}

	void ShowLength(int length, int maxLength) =>
		this.SetText("NameLength", string.Create(CultureInfo.InvariantCulture, $"{length} / {maxLength}"), maxLength > 0);

	void ShowEmblem()
	{
		ClubHelper.ShowEmblem(Node.FindChildRecursive("Emblem")!, club);
		Node.Get<Image>("Glow")!.Colour = ClubHelper.HexToColor(club.Flag2Color);
	}

	void CreateClubFun()
	{
		// If the field for the required number of fans is empty, new members don't need any fans.
		club.JoinCondition = 0;
		SettingsForm.SaveToRecord();
		club.ClubName = NameField.Value.Trim();
		if ((Data.MyPlayerMsg?.BasicData?.Diamond ?? 0) < Price)
			Win_LackAssets.Open(GetAssetsType.Gem);
		else if (club.ClubName.Length == 0)
			ClubHelper.Hint(Texts.EnterClubName);
		else if (club.NoticeBoard.Length == 0)
			ClubHelper.Hint(Texts.EnterClubDescription);
		else
		{
			ViewManager.Instance.OpenCircleLoadingWindow();
			Game.Instance.SendExternalMsg(new CreateClubMsg
			{
				ClubName = club.ClubName,
				ClubDesc = club.NoticeBoard,
				Switch = club.JoinSwitch,
				JoinCondition = club.JoinCondition,
				Flag1 = club.Flag1,
				Flag1Color = club.Flag1Color,
				Flag2 = club.Flag2,
				Flag2Color = club.Flag2Color,
			});
		}
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub } when !hadClub:
				ClubHelper.OpenOwnClub();
				break;
			case CreateClubMsg { Succeeded: false } when !Data.Login.IsInClub:
				// Some servers report a failure although they have created the club. Wait a moment before showing the error: if the new
				// club arrives in time, its page opens instead.
				RegisterTimer(RefusalDelay, () =>
				{
					ViewManager.Instance.CloseCircleLoadingWindow();
					ClubHelper.Hint(Texts.NameRefused);
				});
				break;
		}
	}
}
