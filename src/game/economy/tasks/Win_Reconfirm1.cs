/*
 * Sends the task's index in a ChangeTask message when the player confirms, and stays open until a
 * ChangeTask message comes back.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Asks the player for confirmation before a task is replaced with another one.</summary>
public sealed class Win_Reconfirm1 : UIWindowBase
{
	/// <summary>
	/// OnOpen reads these values by position: the title at 0 and the index at 1.
	/// </summary>
	public static void Open(string title, int taskIndex) => ViewManager.Instance.OpenWindow(WindowID.Win_Reconfirm1, [title, taskIndex]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TitleText", TextManager.Instance.Fill(Texts.ChangeTaskQuestion, paras.GetText(0)));
		this.SetText("TipText", TextManager.Instance[Texts.FirstTaskChangeIsFree]);
		this.SetButton("CancelButton", TextManager.Instance[Texts.Cancel], CloseWindow);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("EnsureButton", TextManager.Instance[Texts.Confirm], () =>
		{
			Game.Instance.SendExternalMsg(new ChangeTask { ChangedIndex = paras.Get<int>(1) });
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// The window closes whether or not the change succeeded; Win_TaskReward evaluates the
		// result.
		if (message is ChangeTask)
			CloseWindow();
	}
}
