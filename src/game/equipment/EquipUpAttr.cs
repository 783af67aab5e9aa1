using Zt4Proto;

namespace ZT4.Client;

/// <summary>A set of attribute values, such as the bonuses of an item or the player's total attributes.</summary>
public sealed class EquipUpAttr
{
	public enum AttrName
	{
		POWER,
		ACCURACY,
		LEFTCURL,
		BALL_HOLDING,
		INITIAL_PASSION,
		ATTR_COUNT,
		REACTION,
		ELEVATION,
		DIVING,
		SIDE_STEP,
		RIGHTCURL,
		ENDURANCE,
		PASSION_INCREASE,
		SPEED_CHART,
	}

	static readonly string[] textIds = [Texts.Power, Texts.Accuracy, Texts.Curl, Texts.Handling, Texts.Agility];
	static readonly Dictionary<AttrName, string> maximumKeys = new()
	{
		[AttrName.POWER] = "Stat_MaxPower",
		[AttrName.ACCURACY] = "Stat_MaxAccuracy",
		[AttrName.LEFTCURL] = "Stat_MaxCurve",
		[AttrName.BALL_HOLDING] = "Stat_MaxDefense",
		[AttrName.INITIAL_PASSION] = "Stat_MaxAgility",
		[AttrName.REACTION] = "Stat_MaxReaction",
		[AttrName.ELEVATION] = "Stat_MaxElevation",
		[AttrName.DIVING] = "Stat_MaxDiving",
		[AttrName.SIDE_STEP] = "Stat_MaxSidestep",
		[AttrName.RIGHTCURL] = "Stat_MaxRightCurl",
		[AttrName.ENDURANCE] = "Stat_MaxEndurance",
		[AttrName.PASSION_INCREASE] = "Stat_MaxPassionIncrease",
	};
	static Dictionary<AttrName, int>? maxima;

	/// <summary>The id of the item with these attributes, or 0 if they are the player's total attributes.</summary>
	public readonly uint equipId;
	public readonly int rank;

	/// <summary>The price for upgrading the item to this rank, in coins.</summary>
	public readonly int coinCost;

	/// <summary>How many cards the player needs to upgrade the item to this rank. Rank 1 unlocks the item.</summary>
	public readonly int cardCost;

	public EquipUpAttr() { }

	public EquipUpAttr(EquipAttribute entry)
	{
		(equipId, rank, coinCost, cardCost) = (entry.EquipId, entry.Rank, entry.CoinCost, entry.CardCost);
		Values.Add(entry);
	}

	public FinalAttr Values { get; private set; } = new();

	public int power => Values.Power;

	public int reaction => Values.Reaction;

	public int accuracy => Values.Accuracy;

	public int leftCurl => Values.LeftCurl;

	public int rightCurl => Values.RightCurl;

	public int elevation => Values.Elevation;

	public int diving => Values.Diving;

	public int endurance => Values.Endurance;

	public int initialPassion => Values.InitialPassion;

	public int sideStep => Values.SideStep;

	public int ballHolding => Values.BallHolding;

	public int passionIncrease => Values.PassionIncrease;

	public int speedChart => Values.SpeedChart;

	public int currentAttr(AttrName e) => e switch
	{
		AttrName.POWER => power,
		AttrName.ACCURACY => accuracy,
		AttrName.LEFTCURL => leftCurl,
		AttrName.BALL_HOLDING => ballHolding,
		AttrName.INITIAL_PASSION => initialPassion,
		AttrName.REACTION => reaction,
		AttrName.ELEVATION => elevation,
		AttrName.DIVING => diving,
		AttrName.SIDE_STEP => sideStep,
		AttrName.RIGHTCURL => rightCurl,
		AttrName.ENDURANCE => endurance,
		AttrName.PASSION_INCREASE => passionIncrease,
		AttrName.SPEED_CHART => speedChart,
		_ => 0,
	};

	public static string GetString(AttrName e) => TextManager.Instance[textIds[(int)e]];

	/// <summary>Returns the displayed name of an attribute.</summary>
	public static string GetTextId(int attrType) => attrType switch
	{
		>= 1 and <= 5 => TextManager.Instance[textIds[attrType - 1]],
		6 => TextManager.Instance[Texts.LuckBonus],
		_ => "",
	};

	/// <summary>Returns the highest possible value of an attribute, or 0 if the tuning values haven't been read yet.</summary>
	public static int maxAttr(AttrName e) => maxima?.GetValueOrDefault(e) ?? 0;

	static int LoadMaximum(AttrName e)
	{
		maxima ??= maximumKeys.ToDictionary(k => k.Key, k => GameConfigurations.Instance.GetMyConfig<int>(k.Value));
		return maxAttr(e);
	}

	public float currentRatio(AttrName e) => GetRatio(currentAttr(e), e);

	public float maxRatio(AttrName e) => GetRatio(EquipManager.Instance.GetMaxLvAttribute(equipId)?.currentAttr(e) ?? 0, e);

	static float GetRatio(int value, AttrName e) => LoadMaximum(e) is var maximum and > 0 ? (float)value / maximum : 0;

	/// <summary>Returns whether at least one attribute has a higher value in the given set than in this set.</summary>
	public bool AttrUp(EquipUpAttr attr) =>
		attr.diving > diving || attr.elevation > elevation || attr.leftCurl > leftCurl || attr.accuracy > accuracy || attr.ballHolding > ballHolding
		|| attr.initialPassion > initialPassion || attr.sideStep > sideStep || attr.endurance > endurance || attr.rightCurl > rightCurl
		|| attr.power > power || attr.reaction > reaction;

	public void Add(EquipUpAttr e) => Values.Add(e.Values);

	public void Add(int attr) => Values.Add(attr);

	public void SetZero() => Values = new();

	public int GetTotalValue() => Values.MainTotal();

	public float GetAverageValue() => GetTotalValue() / 5f;
}
