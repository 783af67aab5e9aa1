using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for cards that show a stadium with its entry fee and rewards. A locked stadium shows how many fans it requires.
/// </summary>
public abstract class StadiumCard : Component
{
	protected static int Unlocked => DataCenter.Instance.UnlockedMaxStaNum;

	/// <param name="buttonName">The name of the button that selects the stadium</param>
	protected void Draw(StadiumItem stadium, string buttonName)
	{
		var (stadiums, numbers) = (StadiumManager.Instance, GetValueHelper.Instance);
		var locked = stadium.Id > Unlocked;
		this.SetPicture("Ground", stadiums.GetStadiumBgPath(stadium.Id));
		this.SetPicture("StaIcon", stadiums.GetStadiumIconPath(stadium.Id));
		Node.Get<Image>("StaIcon")!.Gray = locked ? 1 : 0;
		this.SetText("Name1", TextManager.Instance[stadium.Name]);
		// If only one player is in a stadium, it's probably the local player, so hide the number.
		var players = stadiums.GetStadiumPlayerCount((int)stadium.Id);
		this.SetText("PlayerCountText", TextManager.Instance.Fill(Texts.PlayersOnline, players), players > 1);
		this.SetText("Award", numbers.GetValueByK((int)stadium.Awards));
		this.SetText("FansGained", $"+{stadium.FansWinNum}");
		this.SetText("PointsText", $"+{stadium.LeaguePoints}");
		ShowRequirements(stadium);

		foreach (var (name, shown) in (ReadOnlySpan<(string, bool)>)[("Lock", locked), ("MaskImage", locked), ("TipText", locked), ("MatchFeeBox", !locked), (buttonName, !locked), ("FansIsNotEnough", stadium.Id == Unlocked + 1)])
			if (Node.FindChildRecursive(name) is { } node)
				node.Active = shown;
	}

	/// <summary>Shows the entry fee and the required number of fans. If the player can't pay the fee, a warning is shown instead.</summary>
	protected void ShowRequirements(StadiumItem stadium)
	{
		var (numbers, me) = (GetValueHelper.Instance, DataCenter.Instance.MyPlayerMsg!.BasicData);
		this.SetText("MatchFee", stadium.EntryFees <= me.CoinCount ? numbers.GetValue((int)stadium.EntryFees) : TextManager.Instance[Texts.NotEnoughCoins]);
		if (Node.Get<Slider>("FansSlider") is { } slider)
			slider.Value = (float)me.Fans / Math.Max(1, stadium.FansRequirement);
		this.SetText("NeedFansCount", $"{numbers.GetValue((int)me.Fans)} / {numbers.GetValue((int)stadium.FansRequirement)}");
	}
}
