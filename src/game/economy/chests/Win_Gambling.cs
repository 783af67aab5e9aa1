using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player bet coins on matches between fictional teams.</summary>
public sealed class Win_Gambling : ViewComponetBase
{
	const uint k_unit_bet = 5000;

	static readonly string[] outcomes = ["TeamA-Win", "Draw", "TeamB-Win"];

	GamblingEventMsg? current;
	PlayerGamblingEventMsg? mine;
	uint _bet = 1;

	/// <summary>The index of the match result that the player wants to bet on.</summary>
	uint? _optionId;

	static uint Coins => DataCenter.Instance.MyPlayerMsg?.BasicData.CoinCount ?? 0;

	bool Open => current != null && current.StartTime <= TimeHelper.utcNow && TimeHelper.utcNow < current.EndTime;

	bool HasBet => mine is { MyBetOption: >= 0 };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		for (var i = 0; i < outcomes.Length; i++)
		{
			var option = (uint)i;
			this.SetButton(outcomes[i], null, () =>
			{
				_optionId = option;
				ShowBet();
			});
		}
		this.SetButton("++", null, () => ChangeBet(1));
		this.SetButton("--", null, () => ChangeBet(-1));
		this.SetButton("BuyButton", null, Buy);
		this.SetButton("ImageHelp", null, static () => Win_Tip.Open(TextManager.Instance["TXT_Gambling_Help"]));
		Init();
	}

	/// <summary>Updates the displayed match, odds and bet.</summary>
	void Init()
	{
		var all = DataCenter.Instance.Login.crtGamblingMsg ?? new();
		(mine, current) = all.MyEventList.Select(m => (m, all.EventList.FirstOrDefault(e => e.RuleId == m.RuleId)))
			.FirstOrDefault(static p => p.Item2 is { BetOption: < 0 });
		(_bet, _optionId) = (1, null);
		this.SetShown("Top", current != null);
		if (current != null)
			ShowMatch(current);

		var next = all.EventList.FirstOrDefault(e => !e.IsOver && e.RuleId != current?.RuleId);
		this.SetShown("Next", next != null);
		if (next != null && Node.FindChildRecursive("Next") is { } coming)
		{
			ShowTeams(coming, next);
			coming.ReplaceText("TimeText", FormatTime("TXT_Gambling_StartTime", next.StartTime));
		}
		var last = all.EventList.LastOrDefault(static e => e.IsOver);
		this.SetShown("Last", last != null);
		if (last != null && Node.FindChildRecursive("Last") is { } past)
		{
			ShowTeams(past, last);
			past.ReplaceText("Score", last.Score);
			past.ReplaceText("TimeText", FormatTime(last.EndTime));
			past.ReplaceText("Own", all.MyEventList.FirstOrDefault(m => m.RuleId == last.RuleId && m.MyBetOption >= 0) is { } own
				? DescribeResult(last, own)
				: "");
		}
	}

	/// <summary>Returns a text with the result that the player has bet on, and how many coins they have been paid or have lost.</summary>
	static string DescribeResult(GamblingEventMsg match, PlayerGamblingEventMsg own)
	{
		var chosen = Translate(match.ResultStrings.ElementAtOrDefault(own.MyBetOption) ?? "");
		var coins = own.MyBetOption == match.BetOption ? own.WinCount : -own.MyBet;
		return string.Create(CultureInfo.InvariantCulture, $"{(string)TextManager.Instance["TXT_Mail_Bet_Title"]}: {chosen}  {coins:+0;-0}");
	}

	/// <summary>Returns the text for a result that the player can bet on: the name of the winning team, or "draw".</summary>
	static string Translate(string label) => label.StartsWith("TXT_", StringComparison.Ordinal) ? TextManager.Instance[label] : label;

	/// <summary>Formats the time at which a match starts or ends. Adds the weekday or the date if it isn't today.</summary>
	static string FormatTime(uint time)
	{
		var local = TimeHelper.GetLocalTime(time);
		var hour = local.ToString("HH:mm", CultureInfo.InvariantCulture);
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
		var (home, guest) = (match.ResultStrings.FirstOrDefault() ?? "", match.ResultStrings.LastOrDefault() ?? "");
		root.ReplaceText("TeamA", home);
		root.ReplaceText("TeamB", guest);
		BettingTeam.Show(root.FindChildRecursive("CrestA"), home);
		BettingTeam.Show(root.FindChildRecursive("CrestB"), guest);
	}

	void ShowMatch(GamblingEventMsg match)
	{
		ShowTeams(Node.FindChildRecursive("Top")!, match);
		var time = match.StartTime > TimeHelper.utcNow
			? FormatTime("TXT_Gambling_StartTime", match.StartTime)
			: FormatTime("TXT_Gambling_EndTime", match.EndTime);
		this.SetText("TimeAndPool", $"{time}   {(string)TextManager.Instance["TXT_Gambling_Pool"]}: {mine!.TotalChip}");
		for (var i = 0; i < outcomes.Length; i++)
			if (Node.FindChildRecursive(outcomes[i]) is { } button)
			{
				button.ReplaceText("Label", match.ResultStrings.ElementAtOrDefault(i) is { } label ? Translate(label) : "");
				button.ReplaceText("Odds", $"× {match.Odds.ElementAtOrDefault(i).ToString("0.0#", TextManager.Instance.Numbers)}");
			}
		if (HasBet)
			_optionId = (uint)mine!.MyBetOption;
		ShowBet();
	}

	void ShowBet()
	{
		var canBet = Open && !HasBet;
		for (var i = 0; i < outcomes.Length; i++)
			if (Node.Get<Button>(outcomes[i]) is { } button)
			{
				button.Interactable = canBet;
				if (button.Get<Image>() is { } ground)
					ground.Sprite = ResourceManager.Instance.Load<Sprite>(
						i == _optionId && (canBet || HasBet) ? "UI/kit/panel-gold" : "UI/kit/panel-deep");
			}
		var stake = HasBet ? mine!.MyBet : _bet * k_unit_bet;
		this.SetText("BetsCount", stake.ToString(CultureInfo.InvariantCulture));
		var chosenOdds = _optionId is { } chosen ? current?.Odds.ElementAtOrDefault((int)chosen) ?? 0 : 0;
		this.SetText("GainText", (stake * chosenOdds).ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Image>("Foreground") is { } bar && current?.MaxBet > 0)
			bar.FillAmount = Math.Min(1, stake / (float)current.MaxBet);
		this.SetShown("Who", canBet);
		this.SetShown("Stake", canBet || HasBet);
		// Centre the odds if there's no bet to show below them.
		if (Node.FindChildRecursive("Outcomes") is { } odds)
			odds.LocalPosition = odds.LocalPosition with { Y = canBet || HasBet ? 96 : -42 };
		foreach (var by in (ReadOnlySpan<int>)[1, -1])
			if (Node.Get<Button>(by > 0 ? "++" : "--") is { } button)
				(button.Node.Active, button.Interactable) = (canBet, ChangedBet(by) != _bet);
		if (Node.Get<Button>("BuyButton") is { } buy)
			(buy.Node.Active, buy.Interactable) = (canBet, _optionId != null);
		this.SetShown("MyBet", HasBet);
	}

	/// <summary>Returns the player's new bet, in units of 5000 coins. It can't exceed the match's limit or the player's coins.</summary>
	uint ChangedBet(int by)
	{
		var bet = (uint)Math.Clamp((int)_bet + by, 1, Math.Max(1, (int)((current?.MaxBet ?? 0) / k_unit_bet)));
		return bet < _bet || bet * k_unit_bet <= Coins ? bet : _bet;
	}

	void ChangeBet(int by)
	{
		_bet = ChangedBet(by);
		ShowBet();
	}

	void Buy()
	{
		if (!Open || _optionId is not { } outcome)
			ShowBet();
		else if (_bet * k_unit_bet > Coins)
			Win_LackAssets.Open(GetAssetsType.Coin);
		else
			Game.Instance.SendExternalMsg(new PlaceBetGamblingMsg { RuleId = current!.RuleId, OptionId = outcome, Chip = _bet * k_unit_bet });
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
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
			Win_Tip.Open(TextManager.Instance.Fill($"TXT_Gambling_Error{errorCode}", errorCode));
		}
	}
}
