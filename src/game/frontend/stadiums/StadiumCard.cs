using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for cards that show a stadium with its entry fee and rewards.</summary>
public abstract class StadiumCard : Component
{
	protected static int UnlockedCount => DataCenter.Instance.UnlockedMaxStaNum;

	protected void ShowStadium(StadiumItem stadium, string buttonName)
	{
		var (stadiums, formatter) = (StadiumManager.Instance, GetValueHelper.Instance);
		var locked = stadium.Id > UnlockedCount;
		this.SetSprite("Ground", stadiums.GetStadiumBgPath(stadium.Id));
		this.SetSprite("StaIcon", stadiums.GetStadiumIconPath(stadium.Id));
		Node.Get<Image>("StaIcon")!.Gray = locked ? 1 : 0;
		this.SetText("Name1", TextManager.Instance[stadium.Name]);
		// Hide the player count if only one player is in the stadium, because that's probably the local player.
		var players = stadiums.GetStadiumPlayerCount((int)stadium.Id);
		this.SetText("PlayerCountText", TextManager.Instance.Fill(Texts.PlayersOnline, players), players > 1);
		this.SetText("Award", formatter.GetValueByK((int)stadium.Awards));
		this.SetText("FansGained", $"+{stadium.FansWinNum}");
		this.SetText("PointsText", $"+{stadium.LeaguePoints}");
		ShowRequirements(stadium);

		ReadOnlySpan<(string, bool)> parts =
		[
			("Lock", locked), ("MaskImage", locked), ("TipText", locked),
			("MatchFeeBox", !locked), (buttonName, !locked),
			("FansIsNotEnough", stadium.Id == UnlockedCount + 1),
		];
		foreach (var (name, shown) in parts)
			if (Node.FindChildRecursive(name) is { } node)
				node.Active = shown;
	}

	/// <summary>Shows the stadium's entry fee and the number of fans that it requires.</summary>
	protected void ShowRequirements(StadiumItem stadium)
	{
		var (formatter, me) = (GetValueHelper.Instance, DataCenter.Instance.MyPlayerMsg!.BasicData);
		this.SetText("MatchFee", stadium.EntryFees <= me.CoinCount
			? formatter.GetValue((int)stadium.EntryFees)
			: TextManager.Instance[Texts.NotEnoughCoins]);
		if (Node.Get<Slider>("FansSlider") is { } slider)
			slider.Value = (float)me.Fans / Math.Max(1, stadium.FansRequirement);
		this.SetText("NeedFansCount", $"{formatter.GetValue((int)me.Fans)} / {formatter.GetValue((int)stadium.FansRequirement)}");
	}
}
