/*
 * Fills the attribute panels of both players and the league badge in each. FindPanels has to run
 * first when the view opens, because the other methods reach bars and badges through the two nodes
 * it stores. The local player's values appear at once, while the opponent's panel stays hidden
 * until the introduction calls ShowOppAttributes. Ranks arrive later as server messages, which
 * ReciveMessage passes on to UpdateLeagueRankText.
 */
using Engine;
using Zt4Proto;
using static ZT4.Client.EquipUpAttr;

namespace ZT4.Client;

// Shows both players' attributes and league ranks.
public sealed partial class VC_Match
{
	/// <summary>The icon next to a player's attributes is golden if their average reaches this value.</summary>
	const float GoldenValue = 50;

	/// <summary>An opponent's league rank is hidden if it's worse than this.</summary>
	const int LastShownRank = 1000;

	Node? myPanel, oppPanel;

	void FindPanels()
	{
		myPanel = Node.FindChildRecursive("MyAttributeBg");
		oppPanel = Node.FindChildRecursive("OppAttributeBg");
		oppPanel.SetShown(false);
		ColourHeaders();
	}

	/// <summary>
	/// Called again when the opponent is introduced and at the coin toss, so that the headers match
	/// the board's colours at that point.
	/// </summary>
	void ColourHeaders() => Board?.ApplyKitColours(myPanel?.Get<Image>("Header"), oppPanel?.Get<Image>("Header"));

	void ShowMyAttributes()
	{
		var equipment = EquipManager.Instance;
		equipment.FinalAttributes();
		ShowAttributes(myPanel, "MyAttributeText", equipment.finalAttr.GetAverageValue(), equipment.finalAttr.Values,
			ActivityManager.Instance.AttributesBonus);
	}

	void ShowOppAttributes()
	{
		oppPanel.SetShown(true);
		ShowAttributes(oppPanel, "OppAttributeText", EquipManager.GetTotalAttr(Data.OppAttributes), Data.OppAttributes, bonus: 0);
	}

	/// <summary>Shows a player's attributes with the same values and icons as in the wardrobe.</summary>
	void ShowAttributes(Node? panel, string textName, float average, FinalAttr attributes, int bonus)
	{
		var total = average + bonus;
		this.ReplaceText(textName, total.ToString("N1", TextManager.Instance.Numbers));
		if (total >= GoldenValue && panel?.Get<Image>("Image") is { } icon)
			icon.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Common/icon_totalstats_gold");
		ShowBar("Power", AttrName.POWER, attributes.Power);
		ShowBar("Accuracy", AttrName.ACCURACY, attributes.Accuracy);
		ShowBar("Handling", AttrName.BALL_HOLDING, attributes.BallHolding);

		void ShowBar(string name, AttrName attribute, int value)
		{
			// The bonus raises each bar as well as the average. For example, a value of 70 with a
			// bonus of 5 sets the slider to 0.75.
			value += bonus;
			if (panel?.FindChildRecursive(name) is not { } bar)
				return;
			if (bar.GetBelow<Text>() is { } text)
				text.Value = EquipAttrPanel.DisplayValue(attribute, value).ToString(System.Globalization.CultureInfo.InvariantCulture);
			if (bar.GetBelow<Slider>() is { } slider)
				slider.Value = value / 100f;
		}
	}

	// League badges

	void InitLeagueBadges()
	{
		foreach (var panel in new[] { myPanel, oppPanel })
		{
			panel?.FindChildRecursive("LvLeagueRank").SetShown(false);
			panel?.FindChildRecursive("RegionLeagueRank").SetShown(false);
		}
		// The opponent's ranks are requested in IntroduceOpponent, and only if their ID is at
		// least FirstHumanId.
		RequestRanks(Data.MyId);
	}

	static void RequestRanks(uint playerId)
	{
		Game.SendExternalMsg(new GetLeagueMaxRankMsg { UserId = playerId, Type = 0 });
		Game.SendExternalMsg(new GetLeagueMaxRankMsg { UserId = playerId, Type = 1 });
	}

	void UpdateLeagueRankText(GetLeagueMaxRankMsg answer)
	{
		var isMine = answer.UserId == Data.MyId;
		// The rank limit applies only to the opponent: 1000 is still shown, 1001 isn't. Answers of
		// type 1 are skipped for both players.
		if (!isMine && answer.Rank > LastShownRank || answer.Type != 0)
			return;
		var badge = (isMine ? myPanel : oppPanel)?.FindChildRecursive("LvLeagueRank");
		badge.SetShown(answer.LeagueLv != 0);
		if (badge?.GetBelow<Text>() is { } text)
			text.Value = TextManager.Instance.Fill(Texts.LeagueAndRank, Data.Login.GetLeagueName((int)answer.LeagueLv), answer.Rank);
	}
}
