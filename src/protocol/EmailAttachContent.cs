namespace Zt4Proto;

/// <summary>
/// The rewards that a player has taken from a mail message. Some kinds, such as hairstyles, aren't included, because the client reads them
/// from the mail message itself.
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
