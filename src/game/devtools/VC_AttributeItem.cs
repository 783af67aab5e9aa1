using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A slider with which developers change one of the local player's attributes or the stadium.</summary>
public sealed class VC_AttributeItem : ViewComponetBase
{
	/// <summary>One of the local player's attributes, such as power or accuracy, which developers can change with a slider.</summary>
	/// <param name="Key">The attribute's name in the tuning script, without the prefix "Stat_"</param>
	/// <param name="GetValue">A function that reads the attribute from the player's data, or null to read it from the tuning values</param>
	sealed record Attribute(string Key, Action<FinalAttr, int> Set, Func<FinalAttr, int>? GetValue = null);

	static readonly Dictionary<string, Attribute> attributes = new()
	{
		["Elevation"] = new("Elevation", static (a, v) => a.Elevation = v),
		["Reaction"] = new("Reaction", static (a, v) => a.Reaction = v),
		["Diving"] = new("Diving", static (a, v) => a.Diving = v),
		["LeftCurl"] = new("Curve", static (a, v) => a.LeftCurl = v),
		["RightCurl"] = new("RightCurl", static (a, v) => a.RightCurl = v),
		["Accuracy"] = new("Accuracy", static (a, v) => a.Accuracy = v),
		["Endurance"] = new("Endurance", static (a, v) => a.Endurance = v),
		["BallHolding"] = new("Defense", static (a, v) => a.BallHolding = v),
		["SideStep"] = new("Sidestep", static (a, v) => a.SideStep = v),
		["Power"] = new("Power", static (a, v) => a.Power = v),
		["InitialPassion"] = new("Agility", static (a, v) => a.InitialPassion = v, static a => a.InitialPassion),
		["PassionIncrease"] = new("PassionIncrease", static (a, v) => a.PassionIncrease = v),
	};

	Slider slider = null!;
	bool isBound;

	static GameConfigurations Settings => GameConfigurations.Instance;

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		slider = Node.GetBelow<Slider>()!;
		var (min, max, value) = Range();
		(slider.Min, slider.Max, slider.Whole) = (min, Math.Max(min, max), true);
		slider.Value = value;
		this.ReplaceText("caption", Node.Name);
		this.ReplaceText("Min", Format(min));
		this.ReplaceText("Max", Format(max));
		ShowValue();
		if (isBound)
			return;
		isBound = true;
		slider.Changed += OnValueChanged;
	}

	static string Format(int value) => value.ToString(CultureInfo.InvariantCulture);

	(int Min, int Max, int Value) Range() => Node.Name switch
	{
		"SpeedChart" => (0, 100, Data.MyAttributes.SpeedChart),
		"StadiumId" => (1, Data.AllStadiumsData.Stadiums.Count, Data.enterStadiumId),
		_ when attributes.GetValueOrDefault(Node.Name) is { } attribute =>
			(0, Settings.GetMyConfig<int>($"Stat_Max{attribute.Key}"),
			attribute.GetValue?.Invoke(Data.MyAttributes) ?? Settings.GetMyConfig<int>($"Stat_{attribute.Key}")),
		_ => default,
	};

	void ShowValue() => this.ReplaceText("currentVal", Format((int)slider.Value));

	void OnValueChanged(float value)
	{
		ShowValue();
		if (Node.Name == "StadiumId")
			Data.SetMatchStadium((uint)value);
		if (attributes.GetValueOrDefault(Node.Name) is not { } attribute)
			return;
		Settings.SetMyConfig($"Stat_{attribute.Key}", (int)value);
		attribute.Set(Data.MyAttributes, (int)value);
	}
}
