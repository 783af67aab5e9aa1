namespace Zt4Proto;

/// <summary>What a letter brought. Apart from chests, energy and chips these are the things that chests hold too.</summary>
partial class EmailAttachContent
{
	public void Add(ChestContent things)
	{
		CoinCount += things.Coin;
		DiamondCount += things.Diamond;
		Equips.Add(things.Equips);
		Items.Add(things.Skills);
		CostumePartFrag.Add(things.CostumeParts);
		JerseyFrags.Add(things.Jerseys);
		JerseyNumberFrags.Add(things.JerseyNumbers);
	}

	public ChestContent Things => new()
	{
		Coin = CoinCount,
		Diamond = DiamondCount,
		Equips = { Equips },
		Skills = { Items },
		CostumeParts = { CostumePartFrag },
		Jerseys = { JerseyFrags },
		JerseyNumbers = { JerseyNumberFrags },
	};
}
