/*
 * Shows a row for each application held in the login data. LoadApplicant rebuilds the whole list
 * on opening, after an answered row has folded away, and when a message about applications
 * arrives. Portraits arrive separately, and each row picks out its own by user ID.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The list of players who have applied to join the club.</summary>
public sealed class Win_ApplyPart : ViewComponetBase
{
	static IEnumerable<JoinClubRequestMsg> Requests => DataCenter.Instance.Login.allJoinClubRequestsMsg?.Requests ?? [];

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		LoadApplicant();
	}

	void LoadApplicant()
	{
		var content = Node.FindChildRecursive("ApplyContent")!;
		var rowCount = 0;
		foreach (var request in Requests)
			UITools.GetItem(content, rowCount++).Get<VC_ApplyPlayer>()!.SetApplyerInfo(request, LoadApplicant);
		// Hides the rows that a longer list left behind.
		UITools.HideChild(content, rowCount);
		this.SetShown("Nobody", rowCount == 0);
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case JoinClubPassMsg answer:
				// A refused approval also reloads the list, after the hint.
				if (!answer.Succeeded)
					ClubHelper.Hint(Texts.ApplicantCannotJoin);
				LoadApplicant();
				break;
			case EquipedAppearanceData looks:
				foreach (var row in Node.AllBelow<VC_ApplyPlayer>())
					row.ShowFace(looks);
				break;
			case AllJoinClubRequestsMsg or JoinClubRequestMsg:
				LoadApplicant();
				break;
		}
	}
}
