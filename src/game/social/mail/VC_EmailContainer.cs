/*
 * Lists the mailbox and keeps the list in step with EmailManager, which holds the messages.
 * Refresh rebuilds what is visible; it runs on opening, after a selection, on a state change and
 * when a dispatched message reports a change. Selecting a row opens VC_EmailContent in its own
 * window and stores the id in openEmail. When that window closes, it dispatches MsgEmailReaded,
 * and the handler here sets the id back to 0, which means that nothing is selected.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's mailbox, with a list of all messages and the selected message.</summary>
public sealed class VC_EmailContainer : UIWindowBase
{
	/// <summary>The maximum number of messages in the mailbox, which the server enforces.</summary>
	const int Capacity = 50;

	/// <summary>How many messages the mailbox can contain before it hides the decorative ball below them to make room.</summary>
	const int MaxMailsWithBall = 3;

	const int MaxShownRewardKinds = 3;

	readonly List<VC_EmailInfo> infos = [];
	uint openEmail;

	static EmailManager Mails => EmailManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		CameraManager.Instance?.SwitchCamera(CameraManager.CameraType.Back3DCamera);
		this.SetButton("Back", null, CloseWindow);
		this.SetText("EmailText", TextManager.Instance[Texts.Mail]);
		this.SetButton("DeleteAllEmailBtn", null, OnDeleteAllClick);
		this.SetButton("GetAllAttachmentBtn", null, Mails.GetAllAttachment);

		Refresh();
	}

	void Refresh()
	{
		Mails.Sort();
		var mails = Mails.GetAllEmails();
		// Rows are reused, so only the difference is spawned or destroyed: going from 5 messages
		// to 3 destroys the last two rows. If a row can't be spawned, the loop ends with fewer
		// rows than messages, which is why the loop that fills them counts infos and not mails.
		while (infos.Count < mails.Count
			&& Assets.Spawn("UIPrefab/ViewComponet/VC_EmailInfo", Node.FindChildRecursive("Content")!)?.Get<VC_EmailInfo>() is { } info)
			infos.Add(info);
		for (; infos.Count > mails.Count; infos.RemoveAt(infos.Count - 1))
			infos[^1].Node.Destroy();
		for (var i = 0; i < infos.Count; i++)
		{
			// The click handler captures this local id and not the loop variable, which would have
			// moved on by the time of the click.
			var id = mails[i].Id;
			infos[i].Show(mails[i], selected: id == openEmail, () => Open(id));
		}

		this.SetShown("Ball", mails.Count <= MaxMailsWithBall);
		this.SetShown("Overview", openEmail == 0);
		this.SetText("NoEmailText", TextManager.Instance["TXT_Mail_NoNewMail"], mails.Count == 0);
		this.SetText("EmailShowText", $"{mails.Count}/{Capacity}", mails.Count > 0);
		this.SetShown("DeleteAllEmailBtn", mails.Count > 0);
		this.SetShown("GetAllAttachmentBtn", mails.Any(EmailManager.HasUnclaimedRewards));
		this.SetShown("HintText", mails.Any(EmailManager.HasUnclaimedRewards));
		ShowUnclaimedRewards(mails.Where(EmailManager.HasUnclaimedRewards).SelectMany(static m => m.Attachment.Attach));
	}

	void ShowUnclaimedRewards(IEnumerable<Attachment> gifts)
	{
		// Sorting by item id keeps the choice of the three kinds stable between refreshes. Counts
		// of the same item are added across messages, so 100 in one and 50 in another appear as
		// 150.
		var rewardGroups = gifts.GroupBy(static g => g.GlobalId).OrderBy(static g => g.Key).Take(MaxShownRewardKinds);
		CellList.Fill<CommodityItem, IGrouping<uint, Attachment>>(Node.FindChildRecursive("Waiting")!, "UIPrefab/CommodityItem",
			rewardGroups, static (cell, same) => cell.SetCartasGiftInfo((int)same.Key, (int)same.Sum(static g => g.Count), null));
	}

	void Open(uint id)
	{
		if (Mails.GetEmail(id) is not { } mail)
			return;
		VC_EmailContent.Open(mail);
		// Set after the content window is opened, so that a MsgEmailReaded handled during that
		// call can't clear the new selection.
		openEmail = id;
		Refresh();
	}

	static void OnDeleteAllClick()
	{
		if (Mails.GetAllEmails().Any(EmailManager.HasUnclaimedRewards))
			ViewManager.Instance.OpenWindow(WindowID.Win_VC_toolTipImageAll);
		else
			Mails.DelteteAllEmails();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgEmailReaded:
				openEmail = 0;
				Refresh();
				break;
			case OPCODE_GAME.MsgEmailDeleted or OPCODE_GAME.MsgRefreshEmailInfos:
				Refresh();
				break;
			// A notice without any message ids doesn't match, so it neither refreshes the list nor
			// shows rewards.
			case OPCODE_GAME.MsgEmailAttachment when message is ClientInnerMsg notice && notice.Get<List<uint>>("EmailId") is { Count: > 0 }:
				Refresh();
				MailGifts.Show(notice.Get<GetAttachmentMsg>("Attachments")!);
				break;
		}
	}

	public override void OnStateChanged() => Refresh();

	public override void OnClose()
	{
		base.OnClose();
		// The content window is separate from this one and would otherwise stay open without its
		// list.
		ViewManager.Instance.CloseWindow(WindowID.Win_VC_ContentemailBg);
		AdsManager.Instance.CheckShowInterstitialAdsInView("close_email", InterstitialAdsViewType.Mail);
	}
}
