using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A list of all leagues, with the highest at the top.</summary>
sealed class LeagueLadder
{
	const string RowTemplate = "UIPrefab/ViewComponet/LeagueItem";

	readonly Dictionary<int, Node> rows = [];
	readonly ScrollRect scroll;

	/// <param name="addDetails">
	/// Adds details to a row of the list, such as the league's reward. Receives the row, its league and the next lower league, or null for
	/// the lowest league
	/// </param>
	public LeagueLadder(Node window, Action<Node, LeagueLevel, LeagueLevel?> addDetails)
	{
		scroll = window.Get<ScrollRect>("LeagueScrollView")!;
		var levels = LeagueLevel.All();
		for (var i = levels.Count - 1; i >= 0; i--)
			if (Assets.Spawn(RowTemplate, window.FindChildRecursive("LeagueItemContent")) is { } row)
			{
				ShowLeague(rows[levels[i].Level] = row, levels[i]);
				addDetails(row, levels[i], i > 0 ? levels[i - 1] : null);
			}
	}

	static void ShowLeague(Node row, LeagueLevel league)
	{
		GiftHelper.Show(row, "LeagueIcon", league.Icon);
		row.ReplaceText("LeagueLevelName", league.Name);
		row.ReplaceText("LeagueBenefit", $"+{league.CoinsAnHour}/{(string)TextManager.Instance[Texts.PerHour]}");
		var isOwnLeague = league.Level == DataCenter.Instance.Login.playerLeagueLevel;
		var background = isOwnLeague ? "UI/kit/row-own" : league.Level % 2 == 0 ? "UI/kit/row-plain" : "UI/kit/row-alt";
		row.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(background);
		Marker(row).Active = false;
		Marker(row).GetBelow<RawImage>()!.Texture = HeadSculpture.Instance?.myHeadRt;
	}

	static Node Marker(Node row) => row.FindChildRecursive("PlayerIdentifier")!;

	/// <summary>
	/// Marks the player's league with their portrait. If they have changed leagues, the portrait moves there from the old league.
	/// </summary>
	public IEnumerator Show(int from, int to)
	{
		if (!rows.TryGetValue(from, out var row) || !rows.TryGetValue(to, out var targetRow))
			yield break;
		yield return null;
		ListScrolling.Centre(scroll, row);
		var marker = Marker(row);
		marker.Active = true;
		if (row == targetRow)
			yield break;

		yield return Wait.Seconds(1);
		// Draw the player's portrait in front of all rows while it moves to another league.
		marker.SetParent(scroll.Node);
		Tween.Scale(marker, new Vector3(1.2f), 0.25f);
		yield return Wait.Seconds(0.5f);
		Tween.MoveWorld(marker, Marker(targetRow).Position, 1).With(Ease.InOut);
		yield return Wait.Seconds(1);
		marker.Destroy();
		Marker(targetRow).Active = true;
	}
}
