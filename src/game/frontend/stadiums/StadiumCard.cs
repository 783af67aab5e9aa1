using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What a stadium looks like, asks and gives. A locked one tells how far the player is from it.</summary>
public abstract class StadiumCard : Component
{
	protected static int Unlocked => DataCenter.Instance.UnlockedMaxStaNum;

	/// <param name="buttonName">the key that chooses it</param>
	protected void Draw(StadiumItem stadium, string buttonName)
	{
		var (stadiums, numbers) = (StadiumManager.Instance, GetValueHelper.Instance);
		var locked = stadium.Id > Unlocked;
		this.SetPicture("Ground", stadiums.GetStadiumBgPath(stadium.Id));
		this.SetPicture("StaIcon", stadiums.GetStadiumIconPath(stadium.Id));
		Node.Get<Image>("StaIcon")!.Gray = locked ? 1 : 0;
		this.SetText("Name1", TextManager.Instance[stadium.Name]);
		// One is the player himself, or nobody.
		var people = stadiums.GetStadiumPlayerCount((int)stadium.Id);
		this.SetText("PlayerCountText", TextManager.Instance.Fill(Texts.PlayersOnline, people), people > 1);
		this.SetText("Award", numbers.GetValueByK((int)stadium.Awards));
		this.SetText("FansGained", $"+{stadium.FansWinNum}");
		this.SetText("PointsText", $"+{stadium.LeaguePoints}");
		ShowRequirements(stadium);

		foreach (var (name, shown) in (ReadOnlySpan<(string, bool)>)[("Lock", locked), ("MaskImage", locked), ("TipText", locked), ("MatchFeeBox", !locked), (buttonName, !locked), ("FansIsNotEnough", stadium.Id == Unlocked + 1)])
			if (Node.FindChildRecursive(name) is { } node)
				node.Active = shown;
	}

	/// <summary>Whether he can pay for a match, and how many fans he has of those that it asks for.</summary>
	protected void ShowRequirements(StadiumItem stadium)
	{
		var (numbers, me) = (GetValueHelper.Instance, DataCenter.Instance.MyPlayerMsg!.BasicData);
		this.SetText("MatchFee", stadium.EntryFees <= me.CoinCount ? numbers.GetValue((int)stadium.EntryFees) : TextManager.Instance[Texts.NotEnoughCoins]);
		if (Node.Get<Slider>("FansSlider") is { } slider)
			slider.Value = (float)me.Fans / Math.Max(1, stadium.FansRequirement);
		this.SetText("NeedFansCount", $"{numbers.GetValue((int)me.Fans)} / {numbers.GetValue((int)stadium.FansRequirement)}");
	}
}
