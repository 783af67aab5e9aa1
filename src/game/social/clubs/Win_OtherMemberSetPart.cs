using Zt4Proto;

namespace ZT4.Client;

/// <summary>All that a member can do about his club: leave it.</summary>
public sealed class Win_OtherMemberSetPart : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("ExitButton", null, static () => Ask(Texts.LeaveClubQuestion, Texts.LeaveClub, static club => new ExitClubMsg { ClubId = club }));
	}

	/// <summary>Goes to the hub with the answer: the server need not be waited for.</summary>
	internal static void Ask(string questionId, string keyId, Func<uint, Google.Protobuf.IMessage> request) => ConfirmBox.Ask(TextManager.Instance[questionId], TextManager.Instance[keyId], () =>
	{
		Game.Instance.SendExternalMsg(request(DataCenter.Instance.Login.myClubDataMsg?.Club?.ClubId ?? 0));
		ViewManager.Instance.SwitchView(ViewID.MainView);
	});
}
