using Zt4Proto;

namespace ZT4.Client;

// The match being entered or played.
partial class DataCenter
{
	readonly FinalAttr myDefaultAttribility = new() { Power = 10 };
	readonly FinalAttr oppDefaultAttribility = new() { Power = 100, LeftCurl = 100 };

	readonly FinalAttr beginnerAttribility = new()
	{
		Power = 15,
		Accuracy = 80,
		LeftCurl = 10,
		BallHolding = 80,
		InitialPassion = 10,
	};

	/// <summary>Every stadium there is; its order is that of the ids, which start at 1.</summary>
	public AllStadiums AllStadiumsData = new();

	/// <summary>The list of stadiums has arrived since the login.</summary>
	public bool IsStadiumLoaded;

	public int UnlockedMaxStaNum { get; private set; }

	/// <summary>How many were unlocked before; the hub celebrates the difference.</summary>
	public int preStadium;

	public int enterStadiumId = 1, enterFee, awards;

	/// <summary>The player shoots first.</summary>
	public bool IsHome = true;

	/// <summary>How tired each side is in the running match.</summary>
	public float MyTiredValue { get; set; }

	public float OppTiredValue { get; set; }

	public FinalAttr MyAttributes => Game.Instance.IsBeginner
		? beginnerAttribility
		: MyPlayerMsg?.BasicData?.Attributes ?? myDefaultAttribility;

	public FinalAttr OppAttributes => OppPlayerMsg?.BasicData?.Attributes ?? oppDefaultAttribility;

	/// <summary>The most energy the player can have.</summary>
	public int myTotalHealthPoint => StartEnergyLimit + (goodsData?.EnergyLimitAdd ?? 0);

	public StadiumItem? GetCurrentStadiumInfo() => AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == enterStadiumId);
}
