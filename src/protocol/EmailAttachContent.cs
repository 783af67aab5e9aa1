namespace Zt4Proto;

/// <summary>
/// The rewards attached to a mail message. They can include everything that a chest can contain, and also chests, energy and chips.
/// </summary>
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
