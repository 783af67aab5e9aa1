using Zt4Proto;

namespace ZT4.Client;

// The match being entered or played.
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

	/// <summary>Every stadium there is; its order is that of the ids, which start at 1.</summary>
	public AllStadiums AllStadiumsData { get; private set; } = new();

	public int UnlockedMaxStaNum { get; private set; }

	/// <summary>The newest one, while nobody has told the player of it yet; 0 for none. Until then only prices on the screens show it.</summary>
	public int NewStadium { get; private set; }

	/// <summary>Whether he has been told of it or not: what costs more from stadium to stadium is paid by this one.</summary>
	public int HighestStadium => Math.Max(UnlockedMaxStaNum, NewStadium);

	void UpdateStadiums(LoadStadiumsMsg answer)
	{
		var (before, now) = (Login.preStadium, (int)answer.MaxStaNum);
		if (answer.PreStaNum != 0 && before < now)
			// While one is still untold the next one's news are those of both.
			(NewStadium, UnlockedMaxStaNum) = (now, NewStadium == before ? UnlockedMaxStaNum : before);
		// Another account may have come.
		if (NewStadium != now)
			NewStadium = 0;
		if (NewStadium == 0)
			UnlockedMaxStaNum = now;
		if (answer.AllStadiumData != null)
			AllStadiumsData = answer.AllStadiumData;
	}

	/// <summary>The hub celebrates it now: whoever shows stadiums hears of it as if it had come from the server.</summary>
	public void OpenNewStadium()
	{
		var now = (uint)NewStadium;
		NewStadium = 0;
		Game.Instance.ReciveMessage(new LoadStadiumsMsg { PreStaNum = now, MaxStaNum = now });
	}

	public int enterStadiumId { get; private set; } = 1;

	public int enterFee { get; private set; }

	/// <summary>The next match is played there.</summary>
	/// <param name="fee">the last one's, if none is told</param>
	public void SetMatchStadium(uint stadium, uint? fee = null) => (enterStadiumId, enterFee) = ((int)stadium, (int?)fee ?? enterFee);

	/// <summary>A match that he was in goes on. After a new start of the game nothing else tells him where.</summary>
	public void RestoreMatchStadium(uint stadium) => SetMatchStadium(stadium, AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == stadium)?.EntryFees ?? 0);

	/// <summary>Who waits for him, to play with him; empty for nobody.</summary>
	public string InviterName { get; private set; } = "";

	/// <summary>That one would play anybody.</summary>
	public bool IsInviterSearching { get; private set; }

	/// <summary>He does not want to.</summary>
	public void DismissInvitation() => InviterName = "";

	/// <summary>The player shoots first.</summary>
	public bool IsHome { get; private set; } = true;

	public void SetHome(HomeType place) => IsHome = place == HomeType.Home;

	float myTiredValue, oppTiredValue, preTurnMyTiredValue, preTurnOppTiredValue;

	/// <summary>How tired I am in the running match.</summary>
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

	/// <summary>A kick or a leap has cost strength.</summary>
	public void AddMyTiredness(float effort) => MyTiredValue += effort;

	public void AddOppTiredness(float effort) => OppTiredValue += effort;

	static float MaxTiredness => Math.Max(0, GameConfigurations.Instance.GetMyConfig<float>("Global_TiredValueMax"));

	/// <summary>A match begins or ends.</summary>
	public void ResetMatchState()
	{
		InviterName = "";
		WasInterrupted = false;
		ClearWinnings();
		preTurnMyTiredValue = preTurnOppTiredValue = 0;
		MyTiredValue = 0;
		OppTiredValue = 0;
	}

	/// <summary>
	/// A round has ended: what it cost weighs more the less endurance a player has beyond the stadium's demand.
	/// A human opponent's side reckons for itself.
	/// </summary>
	void ApplyRoundTiredness()
	{
		var tuning = GameConfigurations.Instance;
		var needed = (long)(AllStadiumsData.Stadiums.ElementAtOrDefault(enterStadiumId - 1)?.EnduranceNeeded ?? 0);

		var beyond = tuning.GetMyConfig<int>("Stat_Endurance") - needed;
		MyTiredValue += Grow(MyTiredValue - preTurnMyTiredValue, 1 - beyond / tuning.GetMyBaseConfig<float>("Stat_MaxEndurance"));
		tuning.SetMyConfig("TiredValueMatch", MyTiredValue);
		preTurnMyTiredValue = MyTiredValue;

		if (Constants.LocalTest || Player.GetOppPlayer() is not { IsRobot: true })
			return;

		OppTiredValue += Grow(OppTiredValue - preTurnOppTiredValue, (needed + 1 - OppAttributes.Endurance) / MaxTiredness);
		preTurnOppTiredValue = OppTiredValue;

		// The tuning script may leave out what this divides by.
		static float Grow(float cost, float factor) => float.IsFinite(factor) ? cost * factor : 0;
	}

	public FinalAttr MyAttributes =>
		Game.Instance.IsBeginner ? beginnerAttributes
		: Constants.LocalTest ? myDefaultAttributes
		: MyPlayerMsg?.BasicData?.Attributes ?? myDefaultAttributes;

	public FinalAttr OppAttributes => OppPlayerMsg?.BasicData?.Attributes ?? oppDefaultAttributes;

	/// <summary>The most energy the player can have.</summary>
	public int myTotalHealthPoint => StartEnergyLimit + EquipManager.Instance.GetCostumEffect().ticket + (Login.goodsData?.EnergyLimitAdd ?? 0);

	public StadiumItem? GetCurrentStadiumInfo() => AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == enterStadiumId);
}
