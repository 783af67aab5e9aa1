/*
 * Fills the labels from the local player's data when the page opens and again on every state
 * change.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the player's fans and coins on the pages where they select a game mode or a stadium.</summary>
public sealed class VC_MainInStadium : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		OnStateChanged();
	}

	public override void OnStateChanged()
	{
		// Without player data, the labels keep their current content until a later state change.
		if (DataCenter.Instance.MyPlayerMsg?.BasicData is not { } me)
			return;
		this.SetText("FansCount", GetValueHelper.Instance.GetValue((int)me.Fans));
		this.SetText("CoinCount", GetValueHelper.Instance.GetValue((int)me.CoinCount));
		// Layouts without a name label show only fans and coins, so the club and the slider are
		// skipped too.
		if (Node.TryFind("PlayerNameText") == null)
			return;
		this.SetText("PlayerNameText", me.Nickname);
		this.SetText("ClubName", DataCenter.Instance.Login.myClubDataMsg is { State: ClubState.FirstJoin or ClubState.HaveClub, Club: { } club }
			? club.ClubName
			: TextManager.Instance[Texts.NoClub]);
		if (!Game.Instance.IsBeginner && Node.Get<Slider>("FansSlider") is { } slider)
			slider.Value = HubLetters.LetterProgress();
	}
}
