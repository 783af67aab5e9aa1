/*
 * Waits for the reply to a combine request, then plays the merge animation or shows the failure
 * panel. OnOpen resets the window and starts the Play coroutine, which pauses until ReciveMessage
 * has stored a CombineJerseyNumber in response. While that field is null, OnUpdate spins the
 * waiting image. The window stays locked until Play reaches an outcome.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows how several jersey numbers are combined into a rarer one.</summary>
public sealed class CombineNumberResultPanel : UIWindowBase
{
	const float MergeTime = 1.767f, DegreesPerSecond = 500;

	static readonly string[] resultNodes = ["VC_Number", "VC_Number02", "VC_Number03", "Bg01", "Bg02", "Lights", "SuccessText"];

	CombineJerseyNumber? response;

	/// <summary>
	/// The button's Interactable flag is the single lock for closing: EscKeyBack reads back what
	/// this sets, so clicks on that button and the Escape key are enabled together.
	/// </summary>
	bool CanClose { set => Get<Button>()!.Interactable = value; }

	public override bool EscKeyBack => Get<Button>() is { Interactable: true };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Play waits for a non-null response, so one left from an earlier opening would end the
		// wait at once.
		response = null;
		Get<Button>()!.SetClick(CloseWindow);
		this.SetButton("FailedButton", TextManager.Instance[Texts.ConfirmWithOk], CloseWindow);
		this.SetText("SuccessText", TextManager.Instance["TXT_Numbers_Merge"]);
		this.SetText("FailedText", TextManager.Instance[Texts.CombiningFailed]);
		ShowResult(false);
		this.SetShown("FailedPanel", false);
		this.SetShown("WaitingImage", true);
		CanClose = false;
		WindowStartCourtine(Play());
	}

	void ShowResult(bool shown)
	{
		foreach (var name in resultNodes)
			this.SetShown(name, shown);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// A message of another type leaves the stored reply as it is.
		response = message as CombineJerseyNumber ?? response;
	}

	IEnumerator Play()
	{
		ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);
		yield return Wait.Until(() => response != null);
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		this.SetShown("WaitingImage", false);
		if (!response!.Succeeded)
		{
			this.SetShown("FailedPanel", true);
			CanClose = true;
			yield break;
		}
		ShowResult(true);
		this.SetShown("NewImage", false);
		this.SetShown("AttrText", false);
		foreach (var cellName in (string[])["VC_Number", "VC_Number02", "VC_Number03"])
			ShowNumber(cellName, response.NumberId);
		Merge("VC_Number02");
		Merge("VC_Number03");
		yield return Wait.Seconds(MergeTime);

		this.SetShown("VC_Number02", false);
		this.SetShown("VC_Number03", false);
		// Without a target record, the cell keeps showing the number that was combined.
		var newId = response.TargetRecord?.NumberId ?? response.NumberId;
		ShowNumber("VC_Number", newId);
		if (EquipManager.Instance.GetNumberBaseData(newId) is { } number)
			this.SetText("AttrText", NumberHelper.GetNumberAttr(number));
		this.SetShown("NewImage", true);
		var result = Node.FindChildRecursive("VC_Number")!;
		result.LocalScale = new(0.6f);
		Tween.Scale(result, new(1.3f), 0.35f).With(Ease.Spring);
		CanClose = true;
	}

	void ShowNumber(string cellName, uint id)
	{
		if (Node.FindChildRecursive(cellName)?.Get<Image>() is { } background && EquipManager.Instance.GetNumberBaseData(id) is { } number)
			PrintedNumber.Show(background, number, "NumberRarityImage");
	}

	/// <summary>Moves a number to the centre of the window.</summary>
	void Merge(string cellName)
	{
		var node = Node.FindChildRecursive(cellName)!;
		// The move starts after about 0.53 s and lasts 1.06 s, so it ends at about 1.59 s, before
		// Play hides the two moved numbers at 1.767 s.
		Tween.MoveAnchored(node, default, MergeTime * 0.6f).With(Ease.In).After(MergeTime * 0.3f);
	}

	protected override void OnUpdate()
	{
		if (response == null && Node.FindChildRecursive("WaitingImage") is { } waiting)
			waiting.LocalEuler -= new System.Numerics.Vector3(0, 0, DegreesPerSecond * Clock.Delta);
	}
}
