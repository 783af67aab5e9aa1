using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A player who has applied to join the club, whom the president can accept or reject.</summary>
public sealed class VC_ApplyPlayer : Component
{
	const float FoldTime = 0.2f;

	uint userId;

	/// <summary>Shows a player's application to join the club.</summary>
	public void SetApplyerInfo(JoinClubRequestMsg request, Action onAnswered)
	{
		Tween.KillAll(Node);
		Node.LocalScale = System.Numerics.Vector3.One;
		if (request.UserId != userId)
			Node.Get<RawImage>("PlayerIcon")!.Texture = null;
		userId = request.UserId;
		Game.Instance.SendExternalMsg(new EquipedAppearanceData { UserId = userId });
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, request.Nation);
		this.SetText("PlayerName", request.UserName);
		this.SetText("Fans", GetValueHelper.Instance.GetValue(request.CurrentFans));
		Get<Button>()!.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = request.UserId }));
		this.SetButton("DeclinButton", null, () => Answer(new JoinClubDefuseMsg { UserId = request.UserId }));
		this.SetButton("AgreeButton", null, () =>
		{
			var maxMembers = DataCenter.Instance.Login.clubConfigMsg?.MaxClubMemberCount ?? int.MaxValue;
			if (DataCenter.Instance.Login.myClubDataMsg?.Members.Count >= maxMembers)
				ClubHelper.Hint(Texts.ClubIsFull);
			else
				Answer(new JoinClubPassMsg { UserId = request.UserId, SysMsg = new() { TargetName = request.UserName } });
		});

		void Answer(Google.Protobuf.IMessage message)
		{
			// Ignore further clicks after the first answer.
			if (!DataCenter.Instance.Login.RemoveApplicant(request.UserId))
				return;
			Game.Instance.SendExternalMsg(message);
			Tween.Scale(Node, new System.Numerics.Vector3(1, 0, 1), FoldTime).OnDone(onAnswered);
		}
	}

	/// <summary>Shows the portrait of a player who has applied to join the club.</summary>
	public void ShowFace(EquipedAppearanceData looks)
	{
		if (looks.UserId == userId)
			HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("PlayerIcon")!, "", userId, looks);
	}
}
