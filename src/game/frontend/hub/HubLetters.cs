/*
 * Switches the hub's letter widget between two states: counting fans towards the next letter, and
 * offering a letter that can be opened. OnOpen and the player data changes in ReciveMessage lead
 * to HandleLetterFromFans, which sets icon, click action, slider and text together. The state is
 * read afresh from the player data each time; only the gift cards of the tip are kept between
 * calls.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the progress towards the player's next fan letter, and the letter itself when it has arrived.</summary>
public sealed class HubLetters : HubPart
{
	const int LetterCount = 40;
	const float TipTime = 2, TipFadeTime = 0.5f;

	readonly List<Node> giftList = [];

	static IReadOnlyList<CartasDatas> AllLetters => DataCenter.Instance.Login.letterFromFans.CartasDatas;

	/// <summary>
	/// The last level also serves as the zero-based index of the next letter: after level 3, index
	/// 3 is the fourth entry. The result is null from level 40 on, or if the list is shorter.
	/// </summary>
	static CartasDatas? NextLetter => Me.LastCartasLevelId < LetterCount ? AllLetters.ElementAtOrDefault((int)Me.LastCartasLevelId) : null;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("CartasTip", false);
		ShowLetter(false);
		OnClick("FansTipButton", ShowFansTip);
		UpdateFansText();
		if (DataCenter.Instance.Login.isHaveLetterFromFans)
			HandleLetterFromFans();
	}

	public override void ReciveMessage(IMessage message)
	{
		var changedFields = ChangedFields(message);
		if (changedFields.Contains(PLAYER_DATA.PpCurrentCartasLevelid) || changedFields.Contains(PLAYER_DATA.PpFans))
			HandleLetterFromFans();
		else if (message.OpCode() == OPCODE_GAME.MsgReturnMain)
			UpdateFansText();
	}

	void ShowLetter(bool hasLetter)
	{
		this.SetShown("tophy", !hasLetter);
		this.SetShown("LetterIcon", hasLetter);
		OnClick("LetterIcon", CartasFun);
		if (Node.FindChildRecursive("LetterIcon")?.Get<Pulse>() is { } pulse)
			pulse.Enabled = hasLetter;
		if (Node.FindChildRecursive("FansSlider")?.GetBelow<UIFlowLight>() is not { } light)
			return;
		if (hasLetter)
			light.Enable();
		else
			light.Disable();
	}

	/// <summary>
	/// Returns the player's progress towards the next fan letter, from 0 to 1. If the letter has already arrived, the result can be higher.
	/// </summary>
	internal static float LetterProgress()
	{
		if (NextLetter is not { } next)
			return 0;
		var previousFans = Me.LastCartasLevelId == 0 ? 0 : AllLetters[(int)Me.LastCartasLevelId - 1].NeedFans;
		// Both checks come before the unsigned subtractions, which could otherwise wrap around or
		// divide by zero. With 100 fans for the previous letter, 300 for the next and 150 now, the
		// result is 50 / 200 = 0.25.
		return next.NeedFans > previousFans && Me.Fans > previousFans
			? (Me.Fans - previousFans) / (float)(next.NeedFans - previousFans)
			: 0;
	}

	void HandleLetterFromFans()
	{
		var hasLetter = Me.CurrentCartaslevelId != 0;
		// A waiting letter leaves the widget as it is while another view is open or the fan count
		// is zero. The state without a letter is applied regardless.
		if (hasLetter && (!IsCurrent || Me.Fans == 0))
			return;
		ShowLetter(hasLetter);
		OnClick("FansTipButton", hasLetter ? CartasFun : ShowFansTip);
		if (Node.Get<Slider>("FansSlider") is { } slider)
			slider.Value = hasLetter ? 1 : LetterProgress();
		UpdateFansText();
	}

	void UpdateFansText() => this.ReplaceText("FansToGoText",
		Me.CurrentCartaslevelId != 0 && Me.Fans != 0 ? TextManager.Instance[Texts.Open]
		: NextLetter is { } next ? $"{Format(Me.Fans)} / {Format(next.NeedFans)}" : Format(Me.Fans));

	void CartasFun()
	{
		if (NextLetter is not { AttachAwardDatas.Count: > 0 })
			return;
		EventLog.LogEvent("fans_postcard_click");
		ViewManager.Instance.OpenWindow(WindowID.Win_Cartas);
	}

	/// <summary>Shows how many more fans the player needs for the next fan letter, and the letter's rewards.</summary>
	void ShowFansTip()
	{
		// Clicks are ignored while the tip is visible, so its cards aren't rebuilt and no second
		// timer starts.
		if (Node.FindChildRecursive("CartasTip") is not { } panel || panel.Active)
			return;
		// Casting before subtracting lets a surplus become negative: 300 needed and 320 owned
		// gives -20, which is shown as 0.
		var missingFans = NextLetter is { } next ? (int)next.NeedFans - (int)Me.Fans : 0;
		if (panel.Get<Text>("TipText") is { } text)
			text.Value =
				TextManager.Instance.Fill(Texts.FansUntilNextLetter, Math.Max(0, missingFans).ToString(CultureInfo.InvariantCulture));
		foreach (var gift in giftList)
			gift.Destroy();
		giftList.Clear();
		if (panel.FindChildRecursive("LetterGift") is { } template && panel.FindChildRecursive("LetterGiftContent") is { } content)
		{
			template.Active = false;
			foreach (var award in NextLetter?.AttachAwardDatas ?? [])
			{
				var card = template.Copy(content);
				card.Active = true;
				card.GetBelow<CartasGift>()?.SetCartasGiftInfo(new((int)award.AttachAwardid, (int)award.AttachAwardNum));
				giftList.Add(card);
			}
		}
		panel.Active = true;
		var group = panel.GetOrAdd<CanvasGroup>();
		// The previous fade left the panel transparent, so it must become opaque again.
		group.Alpha = 1;
		RegisterTimer(TipTime, () => Tween.Fade(group, 0, TipFadeTime).OnDone(() => panel.Active = false));
	}
}
