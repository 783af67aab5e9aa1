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
	/// <param name="what">The attribute to increase: "Power", "Accuracy", "Curl", "Defense", "Agility" or "All"</param>
	public static void AddPart(this FinalAttr a, string what, float bonus)
	{
		var value = (int)bonus;
		if (what is "Power" or "All")
			a.Power += value;
		if (what is "Accuracy" or "All")
			a.Accuracy += value;
		if (what is "Curl" or "All")
			a.LeftCurl += value;
		if (what is "Defense" or "All")
			a.BallHolding += value;
		if (what is "Agility" or "All")
			a.InitialPassion += value;
	}

	/// <summary>
	/// Adds the attribute bonuses of the numbers on a player's jersey and shorts. Percentage bonuses are calculated from the attributes
	/// without any jersey number bonus.
	/// </summary>
	public static void AddNumbers(this FinalAttr a, IEnumerable<JerseyNumberBaseData> printed)
	{
		var before = a.Clone();
		foreach (var number in printed)
			a.AddJerseyNumberAttr(before, number);
	}

	public static void AddJerseyNumberAttr(this FinalAttr a, FinalAttr before, JerseyNumberBaseData number)
	{
		int Bonus(int from) => (int)(number.IsAddPercentage ? number.StatValue * from : number.StatValue);

		if (number.Rank == 5)
		{
			a.Power += Bonus(before.Power);
			a.Reaction += Bonus(before.Reaction);
			a.LeftCurl += Bonus(before.LeftCurl);
			a.Elevation += Bonus(before.Elevation);
			a.Diving += Bonus(before.Diving);
			a.Accuracy += Bonus(before.Accuracy);
			a.BallHolding += Bonus(before.BallHolding);
			a.InitialPassion += Bonus(before.InitialPassion);
			return;
		}

		bool Raises(int attribute) => number.StatType1 == attribute || number.StatType2 == attribute;

		if (Raises(1))
			a.Power += Bonus(before.Power);
		if (Raises(2))
			a.Accuracy += Bonus(before.Accuracy);
		if (Raises(3))
			a.LeftCurl += Bonus(before.LeftCurl);
		if (Raises(4))
			a.BallHolding += Bonus(before.BallHolding);
		if (Raises(5))
			a.InitialPassion += Bonus(before.InitialPassion);
	}
}
