namespace Zt4Proto;

/// <summary>Calculates the attributes that a player gains from their equipment. The client and the server share this code.</summary>
public static class AttributeRule
{
	/// <summary>Returns the sum of the five main attributes. Their average is the player's overall strength.</summary>
	public static int MainTotal(this FinalAttr a) => a.Power + a.Accuracy + a.LeftCurl + a.BallHolding + a.InitialPassion;

	public static void Add(this FinalAttr a, EquipAttribute item)
	{
		a.Power += item.Power;
		a.Reaction += item.Reaction;
		a.Accuracy += item.Accuracy;
		a.LeftCurl += item.LeftCurl;
		a.RightCurl += item.RightCurl;
		a.Elevation += item.Elevation;
		a.Diving += item.Diving;
		a.Endurance += item.Endurance;
		a.InitialPassion += item.InitialPassion;
		a.SideStep += item.SideStep;
		a.BallHolding += item.BallHolding;
		a.PassionIncrease += item.PassionIncrease;
		a.SpeedChart += item.SpeedChart;
	}

	public static void Add(this FinalAttr a, FinalAttr other)
	{
		a.Power += other.Power;
		a.Reaction += other.Reaction;
		a.Accuracy += other.Accuracy;
		a.LeftCurl += other.LeftCurl;
		a.RightCurl += other.RightCurl;
		a.Elevation += other.Elevation;
		a.Diving += other.Diving;
		a.Endurance += other.Endurance;
		a.InitialPassion += other.InitialPassion;
		a.SideStep += other.SideStep;
		a.BallHolding += other.BallHolding;
		a.PassionIncrease += other.PassionIncrease;
		a.SpeedChart += other.SpeedChart;
	}

	public static void Add(this FinalAttr a, int value) => a.Add(new EquipAttribute
	{
		Power = value,
		Reaction = value,
		Accuracy = value,
		LeftCurl = value,
		RightCurl = value,
		Elevation = value,
		Diving = value,
		Endurance = value,
		InitialPassion = value,
		SideStep = value,
		BallHolding = value,
		PassionIncrease = value,
		SpeedChart = value,
	});

	/// <summary>Adds the attribute bonus of a costume part.</summary>
	/// <param name="attribute">The attribute to increase: "Power", "Accuracy", "Curl", "Defense", "Agility" or "All"</param>
	public static void AddBonus(this FinalAttr a, string attribute, float bonus)
	{
		var value = (int)bonus;
		if (attribute is "Power" or "All")
			a.Power += value;
		if (attribute is "Accuracy" or "All")
			a.Accuracy += value;
		if (attribute is "Curl" or "All")
			a.LeftCurl += value;
		if (attribute is "Defense" or "All")
			a.BallHolding += value;
		if (attribute is "Agility" or "All")
			a.InitialPassion += value;
	}

	/// <summary>
	/// Adds the attribute bonuses of the numbers on a player's jersey and shorts. Percentage bonuses are calculated from the attributes
	/// without any jersey number bonus.
	/// </summary>
	public static void AddNumbers(this FinalAttr a, IEnumerable<JerseyNumberBaseData> numbers)
	{
		var originalAttributes = a.Clone();
		foreach (var number in numbers)
			a.AddJerseyNumberAttr(originalAttributes, number);
	}

	public static void AddJerseyNumberAttr(this FinalAttr a, FinalAttr originalAttributes, JerseyNumberBaseData number)
	{
		int Bonus(int value) => (int)(number.IsAddPercentage ? number.StatValue * value : number.StatValue);

		if (number.Rank == 5)
		{
			a.Power += Bonus(originalAttributes.Power);
			a.Reaction += Bonus(originalAttributes.Reaction);
			a.LeftCurl += Bonus(originalAttributes.LeftCurl);
			a.Elevation += Bonus(originalAttributes.Elevation);
			a.Diving += Bonus(originalAttributes.Diving);
			a.Accuracy += Bonus(originalAttributes.Accuracy);
			a.BallHolding += Bonus(originalAttributes.BallHolding);
			a.InitialPassion += Bonus(originalAttributes.InitialPassion);
			return;
		}

		bool Raises(int attribute) => number.StatType1 == attribute || number.StatType2 == attribute;

		if (Raises(1))
			a.Power += Bonus(originalAttributes.Power);
		if (Raises(2))
			a.Accuracy += Bonus(originalAttributes.Accuracy);
		if (Raises(3))
			a.LeftCurl += Bonus(originalAttributes.LeftCurl);
		if (Raises(4))
			a.BallHolding += Bonus(originalAttributes.BallHolding);
		if (Raises(5))
			a.InitialPassion += Bonus(originalAttributes.InitialPassion);
	}
}
