namespace Zt4Proto;

/// <summary>
/// The rewards from the attachments of a mail. Except for chests, energy and chips, they are the same as the content of a chest.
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
