using Zt4Proto;

namespace ZT4.Client;

// The local player's current match, or the one that is about to start.
partial class DataCenter
{
	readonly FinalAttr myDefaultAttributes = new() { Power = 10 };
	readonly FinalAttr oppDefaultAttributes = new() { Power = 100, LeftCurl = 100 };

	readonly FinalAttr beginnerAttributes = new()
	{
		Power = 15,
		Accuracy = 80,
		LeftCurl = 10,
		BallHolding = 80,
		InitialPassion = 10,
	};

	/// <summary>All stadiums, sorted by id. Ids start at 1.</summary>
	public AllStadiums AllStadiumsData { get; private set; } = new();

	/// <summary>The best stadium that the player has unlocked, even if the hub hasn't announced it yet.</summary>
	public int UnlockedMaxStaNum { get; private set; }

	/// <summary>The best stadium that the hub has announced to the player.</summary>
	public int AnnouncedStadium => Login.preStadium == 0 ? UnlockedMaxStaNum : Math.Min(Login.preStadium, UnlockedMaxStaNum);

	/// <summary>Whether the hub still has to announce a new stadium.</summary>
	public bool HasNewStadium => AnnouncedStadium < UnlockedMaxStaNum;

	void UpdateStadiums(LoadStadiumsMsg answer)
	{
		UnlockedMaxStaNum = (int)answer.MaxStaNum;
		if (answer.AllStadiumData != null)
			AllStadiumsData = answer.AllStadiumData;
	}

	/// <summary>Remembers that the hub has announced the new stadium, and selects it for the next match.</summary>
	public void MarkStadiumAnnounced()
	{
		var newStadium = (uint)UnlockedMaxStaNum;
		Game.Instance.ReciveMessage(new LoadStadiumsMsg { PreStaNum = newStadium, MaxStaNum = newStadium });
	}

	public int enterStadiumId { get; private set; } = 1;

	public int enterFee { get; private set; }

	/// <summary>Sets the stadium and the entry fee of the next match.</summary>
	/// <param name="fee">The entry fee in coins, or null to keep the fee of the previous match</param>
	public void SetMatchStadium(uint stadium, uint? fee = null) => (enterStadiumId, enterFee) = ((int)stadium, (int?)fee ?? enterFee);

	/// <summary>Restores the stadium and the entry fee when the player returns to an interrupted match.</summary>
	public void RestoreMatchStadium(uint stadium) =>
		SetMatchStadium(stadium, AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == stadium)?.EntryFees ?? 0);

	/// <summary>The nickname of the player who has invited the local player to a match.</summary>
	public string InviterName { get; private set; } = "";

	/// <summary>Whether the player who sent the match invitation is also searching for other opponents.</summary>
	public bool IsInviterSearching { get; private set; }

	public void DismissInvitation() => InviterName = "";

	/// <summary>Whether the local player shoots first.</summary>
	public bool IsHome { get; private set; } = true;

	public void SetHome(HomeType place) => IsHome = place == HomeType.Home;

	float myTiredValue, oppTiredValue, preTurnMyTiredValue, preTurnOppTiredValue;

	/// <summary>The local player's fatigue in the current match.</summary>
	public float MyTiredValue
	{
		get => myTiredValue;
		private set => myTiredValue = Math.Clamp(value, 0, MaxTiredness);
	}

	public float OppTiredValue
	{
		get => oppTiredValue;
		private set
		{
			oppTiredValue = Math.Clamp(value, 0, MaxTiredness);
			GameConfigurations.Instance.SetOppConfig("TiredValueMatch", oppTiredValue);
		}
	}

	/// <summary>Increases the local player's fatigue after a shot or a dive.</summary>
	public void AddMyTiredness(float effort) => MyTiredValue += effort;

	public void AddOppTiredness(float effort) => OppTiredValue += effort;

	static float MaxTiredness => Math.Max(0, GameConfigurations.Instance.GetMyConfig<float>("Global_TiredValueMax"));

	/// <summary>Resets both players' fatigue, the player's winnings and the match invitation when a match starts or ends.</summary>
	public void ResetMatchState()
	{
		// The server doesn't know about practice matches, so it won't repeat an invitation after one.
		if (!Tutorial.IsPracticeMatch)
			InviterName = "";
		WasInterrupted = false;
		ClearWinnings();
		preTurnMyTiredValue = preTurnOppTiredValue = 0;
		MyTiredValue = 0;
		OppTiredValue = 0;
	}

	/// <summary>
	/// Updates the players' fatigue at the end of a round. The less endurance they have compared with what the stadium requires, the more
	/// tired they get.
	/// </summary>
	void ApplyRoundTiredness()
	{
		var tuning = GameConfigurations.Instance;
		var enduranceNeeded = (long)(AllStadiumsData.Stadiums.ElementAtOrDefault(enterStadiumId - 1)?.EnduranceNeeded ?? 0);

		var surplus = tuning.GetMyConfig<int>("Stat_Endurance") - enduranceNeeded;
		MyTiredValue += Scale(MyTiredValue - preTurnMyTiredValue, 1 - surplus / tuning.GetMyBaseConfig<float>("Stat_MaxEndurance"));
		tuning.SetMyConfig("TiredValueMatch", MyTiredValue);
		preTurnMyTiredValue = MyTiredValue;

		if (Constants.LocalTest || Player.GetOppPlayer() is not { IsRobot: true })
			return;

		OppTiredValue += Scale(OppTiredValue - preTurnOppTiredValue, (enduranceNeeded + 1 - OppAttributes.Endurance) / MaxTiredness);
		preTurnOppTiredValue = OppTiredValue;

		// Don't increase the fatigue if the factor is infinite or NaN, which happens if a tuning value is missing.
		static float Scale(float increase, float factor) => float.IsFinite(factor) ? increase * factor : 0;
	}

	public FinalAttr MyAttributes =>
		Game.Instance.IsBeginner ? beginnerAttributes
		: Constants.LocalTest ? myDefaultAttributes
		: MyPlayerMsg?.BasicData?.Attributes ?? myDefaultAttributes;

	public FinalAttr OppAttributes => OppPlayerMsg?.BasicData?.Attributes ?? oppDefaultAttributes;

	/// <summary>The maximum energy of the local player.</summary>
	public int myTotalHealthPoint => StartEnergyLimit + EquipManager.Instance.GetCostumEffect().ticket + (Login.goodsData?.EnergyLimitAdd ?? 0);

	public StadiumItem? GetCurrentStadiumInfo() => AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == enterStadiumId);
}
