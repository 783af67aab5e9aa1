/*
 * Runs the betting window, which shows the current, next and last match and takes one bet on the
 * current one. Init reads the matches and the player's bets from the login data, resets the
 * selection and draws the window through ShowMatch and ShowBet. The buttons only change the
 * selected result or the stake and then call ShowBet. PlaceBet sends the bet to the server but
 * doesn't record it. The reply arrives in ReciveMessage, which leads to Init on success, or to an
 * error window that keeps the selection.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player bet coins on matches between fictional teams.</summary>
public sealed class Win_Gambling : ViewComponetBase
{
	const uint k_unit_bet = 5000;

	/// <summary>
	/// The position in this array is also the index into a match's ResultStrings and Odds and the
	/// option sent to the server, so the order must stay the same.
	/// </summary>
	static readonly string[] outcomeButtons = ["TeamA-Win", "Draw", "TeamB-Win"];

	/// <summary>
	/// Init sets this and playerBet as a pair: either both are null or both belong to the same
	/// RuleId. ShowMatch relies on this when it uses playerBet without a check.
	/// </summary>
	GamblingEventMsg? currentMatch;
	PlayerGamblingEventMsg? playerBet;
	uint _bet = 1;

	/// <summary>The index of the match result that the player wants to bet on.</summary>
	uint? _optionId;

	static uint Coins => DataCenter.Instance.MyPlayerMsg?.BasicData.CoinCount ?? 0;

	/// <summary>
	/// The start time is inclusive and the end time exclusive.
	/// </summary>
	bool CanBet => currentMatch != null && currentMatch.StartTime <= TimeHelper.utcNow && TimeHelper.utcNow < currentMatch.EndTime;

	/// <summary>
	/// A negative option means that the player hasn't bet on this match. The result is also false
	/// if there's no match.
	/// </summary>
	bool HasBet => playerBet is { MyBetOption: >= 0 };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		for (var i = 0; i < outcomeButtons.Length; i++)
		{
			// The click handler needs its own copy, because all handlers would share the loop
			// variable, which is 3 after the loop.
			var option = (uint)i;
			this.SetButton(outcomeButtons[i], null, () =>
			{
				_optionId = option;
				ShowBet();
			});
		}
		this.SetButton("++", null, () => ChangeBet(1));
		this.SetButton("--", null, () => ChangeBet(-1));
		this.SetButton("BuyButton", null, PlaceBet);
		this.SetButton("ImageHelp", null, static () => Win_Tip.Open(TextManager.Instance["TXT_Gambling_Help"]));
		Init();
	}

	/// <summary>Updates the displayed match, odds and bet.</summary>
	void Init()
	{
		// Without data, the empty message makes all the searches below find nothing, which hides
		// all three panels. The current match is the first of the player's events whose match has
		// no result yet, which a negative BetOption indicates.
		var bets = DataCenter.Instance.Login.crtGamblingMsg ?? new();
		(playerBet, currentMatch) = bets.MyEventList.Select(m => (m, bets.EventList.FirstOrDefault(e => e.RuleId == m.RuleId)))
			.FirstOrDefault(static p => p.Item2 is { BetOption: < 0 });
		(_bet, _optionId) = (1, null);
		this.SetShown("Top", currentMatch != null);
		if (currentMatch != null)
			ShowMatch(currentMatch);

		var nextMatch = bets.EventList.FirstOrDefault(e => !e.IsOver && e.RuleId != currentMatch?.RuleId);
		this.SetShown("Next", nextMatch != null);
		if (nextMatch != null && Node.FindChildRecursive("Next") is { } nextPanel)
		{
			ShowTeams(nextPanel, nextMatch);
			nextPanel.ReplaceText("TimeText", FormatTime("TXT_Gambling_StartTime", nextMatch.StartTime));
		}
		var lastMatch = bets.EventList.LastOrDefault(static e => e.IsOver);
		this.SetShown("Last", lastMatch != null);
		if (lastMatch != null && Node.FindChildRecursive("Last") is { } lastPanel)
		{
			ShowTeams(lastPanel, lastMatch);
			lastPanel.ReplaceText("Score", lastMatch.Score);
			lastPanel.ReplaceText("TimeText", FormatTime(lastMatch.EndTime));
			var lastBet = bets.MyEventList.FirstOrDefault(m => m.RuleId == lastMatch.RuleId && m.MyBetOption >= 0);
			lastPanel.ReplaceText("Own", lastBet == null ? "" : DescribeResult(lastMatch, lastBet));
		}
	}

	/// <summary>Returns a text with the result that the player has bet on, and how many coins they have been paid or have lost.</summary>
	static string DescribeResult(GamblingEventMsg match, PlayerGamblingEventMsg playerBet)
	{
		var chosen = Translate(match.ResultStrings.ElementAtOrDefault(playerBet.MyBetOption) ?? "");
		// Shows the payout after a correct guess, otherwise the stake as a loss: a lost bet of
		// 5000 coins becomes "-5000".
		var coins = playerBet.MyBetOption == match.BetOption ? playerBet.WinCount : -playerBet.MyBet;
		return string.Create(CultureInfo.InvariantCulture, $"{(string)TextManager.Instance["TXT_Mail_Bet_Title"]}: {chosen}  {coins:+0;-0}");
	}

	/// <summary>Returns the text for a result that the player can bet on: the name of the winning team, or "draw".</summary>
	static string Translate(string label) => label.StartsWith("TXT_", StringComparison.Ordinal) ? TextManager.Instance[label] : label;

	/// <summary>Formats the time at which a match starts or ends. Adds the weekday or the date if it isn't today.</summary>
	static string FormatTime(uint time)
	{
		var local = TimeHelper.GetLocalTime(time);
		var hour = local.ToString("HH:mm", CultureInfo.InvariantCulture);
		// A weekday is clear only within six days before or after today. At seven days it would
		// have the same name as today, so the full date is used.
		return Math.Abs((local.Date - TimeHelper.LocalTime.Date).Days) switch
		{
			0 => hour,
			< 7 => $"{TextManager.Instance["TXT_Weekdays"][(int)local.DayOfWeek]} {hour}",
			_ => local.ToString("yyyy.MM.dd HH:mm", CultureInfo.InvariantCulture),
		};
	}

	static string FormatTime(string text, uint time) => TextManager.Instance.Fill(text, FormatTime(time));

	static void ShowTeams(Node root, GamblingEventMsg match)
	{
		// The first result is team A's win and the last is team B's, so their texts double as the
		// team names. The draw lies between them.
		var (teamA, teamB) = (match.ResultStrings.FirstOrDefault() ?? "", match.ResultStrings.LastOrDefault() ?? "");
		root.ReplaceText("TeamA", teamA);
		root.ReplaceText("TeamB", teamB);
		BettingTeam.Show(root.FindChildRecursive("CrestA"), teamA);
		BettingTeam.Show(root.FindChildRecursive("CrestB"), teamB);
	}

	void ShowMatch(GamblingEventMsg match)
	{
		ShowTeams(Node.FindChildRecursive("Top")!, match);
		var time = match.StartTime > TimeHelper.utcNow
			? FormatTime("TXT_Gambling_StartTime", match.StartTime)
			: FormatTime("TXT_Gambling_EndTime", match.EndTime);
		this.SetText("TimeAndPool", $"{time}   {(string)TextManager.Instance["TXT_Gambling_Pool"]}: {playerBet!.TotalChip}");
		for (var i = 0; i < outcomeButtons.Length; i++)
			if (Node.FindChildRecursive(outcomeButtons[i]) is { } button)
			{
				button.ReplaceText("Label", match.ResultStrings.ElementAtOrDefault(i) is { } label ? Translate(label) : "");
				button.ReplaceText("Odds", $"× {match.Odds.ElementAtOrDefault(i).ToString("0.0#", TextManager.Instance.Numbers)}");
			}
		// Init has just cleared the selection, so restore the result that the player has bet on
		// before ShowBet highlights it.
		if (HasBet)
			_optionId = (uint)playerBet!.MyBetOption;
		ShowBet();
	}

	void ShowBet()
	{
		var canBet = CanBet && !HasBet;
		for (var i = 0; i < outcomeButtons.Length; i++)
			if (Node.Get<Button>(outcomeButtons[i]) is { } button)
			{
				button.Interactable = canBet;
				if (button.Get<Image>() is { } background)
					background.Sprite = ResourceManager.Instance.Load<Sprite>(
						i == _optionId && (canBet || HasBet) ? "UI/kit/panel-gold" : "UI/kit/panel-deep");
			}
		// A bet that has been placed shows its real stake, otherwise the stake comes from the
		// selected units. Two units at odds of 2.5 show a stake of 10000 and a gain of 25000.
		// Without a selected result, the odds count as 0.
		var stake = HasBet ? playerBet!.MyBet : _bet * k_unit_bet;
		this.SetText("BetsCount", stake.ToString(CultureInfo.InvariantCulture));
		var chosenOdds = _optionId is { } selected ? currentMatch?.Odds.ElementAtOrDefault((int)selected) ?? 0 : 0;
		this.SetText("GainText", (stake * chosenOdds).ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Image>("Foreground") is { } bar && currentMatch?.MaxBet > 0)
			bar.FillAmount = Math.Min(1, stake / (float)currentMatch.MaxBet);
		this.SetShown("Who", canBet);
		this.SetShown("Stake", canBet || HasBet);
		// Centre the odds if there's no bet to show below them.
		if (Node.FindChildRecursive("Outcomes") is { } odds)
			odds.LocalPosition = odds.LocalPosition with { Y = canBet || HasBet ? 96 : -42 };
		// Disable a button if its step would leave the bet unchanged, for example "--" at one
		// unit.
		foreach (var change in (ReadOnlySpan<int>)[1, -1])
			if (Node.Get<Button>(change > 0 ? "++" : "--") is { } button)
				(button.Node.Active, button.Interactable) = (canBet, BetAfterChange(change) != _bet);
		if (Node.Get<Button>("BuyButton") is { } betButton)
			(betButton.Node.Active, betButton.Interactable) = (canBet, _optionId != null);
		this.SetShown("MyBet", HasBet);
	}

	/// <summary>Returns the player's new bet, in units of 5000 coins. It can't exceed the match's limit or the player's coins.</summary>
	uint BetAfterChange(int change)
	{
		// Integer division drops incomplete units, so a limit of 27000 allows 5 units. The outer
		// Math.Max keeps the upper bound at 1 or more, because Math.Clamp throws if the maximum is
		// below the minimum.
		var bet = (uint)Math.Clamp((int)_bet + change, 1, Math.Max(1, (int)((currentMatch?.MaxBet ?? 0) / k_unit_bet)));
		// Lowering the bet is possible whatever the player owns, but raising it needs enough
		// coins: with 12000 coins, 2 units can't become 3. A bet of 1 unit remains even if the
		// player can't afford it, so PlaceBet checks the coins again.
		return bet < _bet || bet * k_unit_bet <= Coins ? bet : _bet;
	}

	void ChangeBet(int change)
	{
		_bet = BetAfterChange(change);
		ShowBet();
	}

	void PlaceBet()
	{
		// The match may have ended since the last redraw. In that case, ShowBet updates the
		// buttons and nothing is sent.
		if (!CanBet || _optionId is not { } outcome)
			ShowBet();
		else if (_bet * k_unit_bet > Coins)
			Win_LackAssets.Open(GetAssetsType.Coin);
		else
			Game.Instance.SendExternalMsg(
				new PlaceBetGamblingMsg { RuleId = currentMatch!.RuleId, OptionId = outcome, Chip = _bet * k_unit_bet });
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			// Init also resets a selection that hasn't been sent yet to one unit and no result.
			case GetGamblingsMsg: Init(); break;
			case PlaceBetGamblingMsg { Error: var error }: UpdateGamblingInfo(error); break;
		}
	}

	public void UpdateGamblingInfo(int errorCode)
	{
		if (errorCode == 0)
			Init();
		else
		{
			ShowBet();
			// The code is part of the text's key, so each error code that the server can return
			// needs its own text, such as "TXT_Gambling_Error3" for 3.
			Win_Tip.Open(TextManager.Instance.Fill($"TXT_Gambling_Error{errorCode}", errorCode));
		}
	}
}
