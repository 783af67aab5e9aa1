/*
 * Plays a video when the player confirms, then sends the ChangeTask request, and closes when a
 * ChangeTask message comes back.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Asks the player for confirmation before they watch a video to replace a task with another one.</summary>
public sealed class Win_Reconfirm2 : UIWindowBase
{
	public static void Open(string title, int taskIndex) => ViewManager.Instance.OpenWindow(WindowID.Win_Reconfirm2, [title, taskIndex]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TitleText", TextManager.Instance.Fill(Texts.ChangeTaskQuestion, paras.GetText(0)));
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("EnsureButton", null, () =>
		{
			// The request is sent from the video's callback, so starting the video isn't enough to
			// replace the task.
			AdsManager.Instance.WatchVideo(VideoPlacement.OtherTask, () =>
			{
				Game.Instance.SendExternalMsg(new ChangeTask { ChangedIndex = paras.Get<int>(1), IsFree = true });
				ViewManager.Instance.OpenCircleLoadingWindow();
			});
		});
		// The button's look is set here and again whenever an AdsResetTime message arrives while
		// the window is open.
		UpdateButton();
	}

	void UpdateButton() => VC_Task.UpdateVideoButton(Node.Get<Button>("EnsureButton"), Texts.ChangeTaskForVideo);

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is ChangeTask)
			CloseWindow();
		else if (message is AdsResetTime)
			UpdateButton();
	}
}
