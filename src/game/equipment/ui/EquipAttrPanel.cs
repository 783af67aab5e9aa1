using System.Globalization;
using Engine;
using static ZT4.Client.EquipUpAttr;

namespace ZT4.Client;

/// <summary>Shows the player's attributes, and how the selected item would change them.</summary>
public sealed class EquipAttrPanel : Component
{
	const string CanvasTemplate = "UIPrefab/ViewComponet/Equipment/AttrCanvas";

	const float MinGoldAverage = 50;

	/// <summary>The distance from the chart's centre at which an attribute of 0 is drawn. The edge of the chart is at 1.</summary>
	const float MinRatio = 0.4f;

	static readonly AttrName[] mainAttributes =
		[AttrName.POWER, AttrName.ACCURACY, AttrName.LEFTCURL, AttrName.BALL_HOLDING, AttrName.INITIAL_PASSION];

	static readonly int[] iconTypes = [1, 2, 3, 4, 5];

	Text?[] valueTexts = [];

	public Colour IncreaseColor { get; set; } = new(0, 1, 0);

	public Colour DecreaseColor { get; set; } = new(1, 0, 0);

	static EquipManager Equip => EquipManager.Instance;

	void Init()
	{
		if (valueTexts.Length > 0)
			return;
		ResourceManager.Instance.Load<Node>(CanvasTemplate)?.Copy(Node);
		valueTexts = new Text?[mainAttributes.Length];
		for (var i = 0; i < mainAttributes.Length; i++)
		{
			if (Node.FindChildRecursive($"AttrBox{i + 1}") is not { } box)
				continue;
			valueTexts[i] = box.Get<Text>("AttrText");
			if (box.Get<Text>("AttrName") is { } name)
				name.Value = GetString(mainAttributes[i]);
			box.SetSprite("AttrIcon", NumberHelper.GetAttrIcon(iconTypes[i]));
		}
	}

	public void SetFinalAttr()
	{
		Init();
		Equip.FinalAttributes();
		var current = Equip.finalAttr;
		var average = current.GetAverageValue();
		var bonus = ActivityManager.Instance.AttributesBonus;
		ShowAverage(average + bonus);
		this.SetSprite("StatIcon", average >= MinGoldAverage ? "UI/Common/icon_totalstats_gold" : "UI/Common/icon_totalstats");
		for (var i = 0; i < mainAttributes.Length; i++)
			UpdateAttrValue(valueTexts[i], mainAttributes[i], current.currentAttr(mainAttributes[i]) + bonus, 0);
		DrawChart("AttrMap", current);
		DrawChart("AttrChangedMap", current);
	}

	void ShowAverage(float value) => this.SetText("StatText", value.ToString("0.#", TextManager.Instance.Numbers));

	public void UpdateAttrValue(Text? text, AttrName name, float value, float increaseValue)
	{
		// Calculate the change from the rounded values, so that it matches the displayed attributes.
		var displayed = DisplayValue(name, value + increaseValue);
		var number = displayed.ToString(CultureInfo.InvariantCulture);
		var difference = displayed - DisplayValue(name, value);
		var change = difference == 0
			? ""
			: $"<color=#{Hex(difference > 0 ? IncreaseColor : DecreaseColor)}>{difference.ToString("+#;-#", CultureInfo.InvariantCulture)}</color>";
		UITools.SetTextOrNull(text, $"{(name == AttrName.POWER ? TextManager.Instance.Fill(Texts.KilometresPerHour, number) : number)} {change}");
	}

	/// <summary>
	/// Returns the number that is displayed for an attribute. Power is displayed as the speed of the player's hardest shot, in km/h.
	/// </summary>
	public static int DisplayValue(AttrName name, float value) =>
		(int)MathF.Round(name == AttrName.POWER ? PowerToSpeed(value) : value, MidpointRounding.AwayFromZero);

	static string Hex(Colour c) => $"{(int)(c.R * 255):X2}{(int)(c.G * 255):X2}{(int)(c.B * 255):X2}";

	/// <summary>Returns the displayed speed of the player's hardest shot, in km/h.</summary>
	public static float PowerToSpeed(float power)
	{
		var tuning = GameConfigurations.Instance;
		var (slow, fast) = (tuning.GetMyBaseConfig<float>("Global_BallSpeedMin"), tuning.GetMyBaseConfig<float>("Global_BallSpeedMax"));
		return Ball.SpeedToKmh(slow + (fast - slow) * power / tuning.GetMyBaseConfig<float>("Stat_MaxPower"));
	}

	public static float ReMapRatio(float ratio) => ratio * (1 - MinRatio) + MinRatio;

	void DrawChart(string chartName, EquipUpAttr attributes)
	{
		if (Node.Get<Chart>(chartName) is { } shape)
			shape.Corners = [.. mainAttributes.Select(name => ReMapRatio(attributes.currentRatio(name)))];
	}

	/// <summary>
	/// Compares the player's current attributes with those that they would have after changing or upgrading what they wear.
	/// </summary>
	public void ShowAttrMapContrast(EquipUpAttr curAttr, EquipUpAttr changedAttr)
	{
		Init();
		var bonus = ActivityManager.Instance.AttributesBonus;
		for (var i = 0; i < mainAttributes.Length; i++)
			if (changedAttr.currentAttr(mainAttributes[i]) - curAttr.currentAttr(mainAttributes[i]) is not 0 and var change)
				UpdateAttrValue(valueTexts[i], mainAttributes[i], curAttr.currentAttr(mainAttributes[i]) + bonus, change);
		ShowAverage(changedAttr.GetAverageValue() + bonus);
		DrawChart("AttrMap", curAttr);
		DrawChart("AttrChangedMap", changedAttr);
	}

	/// <summary>
	/// Shows how the player's attributes would change if they put on an item. If they already wear it, shows the effect of an upgrade.
	/// </summary>
	public void ShowEquipAttrDiff(uint equip_id)
	{
		if (Equip.GetEquipment(equip_id) is not { } item)
			return;
		if (!item.isEquiping)
			ShowAttrMapContrast(Equip.finalAttr, Equip.GetAfterReplacedEquipAttr(equip_id));
		else if (item.NotMaxLevel)
		{
			ShowAttrMapContrast(Equip.finalAttr, Equip.GetAfterUpgradedEquipAttr(equip_id));
			// Show the average of the player's current attributes, not of the attributes after the upgrade.
			ShowAverage(Equip.finalAttr.GetAverageValue() + ActivityManager.Instance.AttributesBonus);
		}
	}

	public void ShowCostumeAttrDiff(uint partId)
	{
		if (Equip.GetCostumePart(partId) == null
			|| Equip.CostumePartEquiped(partId) && Equip.GetCostumePartData(partId) is { Combined: true } data && TimeHelper.utcNow < data.EndTime)
			return;
		ShowAttrMapContrast(Equip.finalAttr, Equip.GetAfterReplacedCostumePartAttr(partId));
	}

	public void ShowJersyAttrDiff(uint partId)
	{
		if (Equip.GetJerseyRecord(partId) is { Equiped: false })
			ShowAttrMapContrast(Equip.finalAttr, Equip.GetAfterReplacedJersyPartAttr(partId));
	}
}
