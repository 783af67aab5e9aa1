using Zt4Proto;

namespace ZT4.Client;

/// <summary>The settings tab for ordinary club members, who can only leave the club.</summary>
public sealed class Win_OtherMemberSetPart : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		OnStateChanged();
		this.SetButton("ExitButton", null,
			static () => Ask(Texts.LeaveClubQuestion, Texts.LeaveClub, static club => new ExitClubMsg { ClubId = club }));
	}

	public override void OnStateChanged() => this.SetText("OwnClubName", DataCenter.Instance.Login.myClubDataMsg?.Club?.ClubName ?? "");

	/// <summary>Asks the player to confirm that they want to leave or dissolve their club.</summary>
	internal static void Ask(string questionId, string buttonTextId, Func<uint, Google.Protobuf.IMessage> request) =>
		ConfirmBox.Ask(TextManager.Instance[questionId], TextManager.Instance[buttonTextId], () =>
		{
			Game.Instance.SendExternalMsg(request(DataCenter.Instance.Login.myClubDataMsg?.Club?.ClubId ?? 0));
			ViewManager.Instance.SwitchView(ViewID.MainView);
		});
}
