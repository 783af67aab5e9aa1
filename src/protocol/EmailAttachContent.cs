namespace Zt4Proto;

/// <summary>
/// The rewards that a player has taken from a mail message. Some kinds, such as hairstyles, aren't included, because the client reads them
/// from the mail message itself.
/// </summary>
partial class EmailAttachContent
{
	public void Add(ChestContent content)
	{
		CoinCount += content.Coin;
		DiamondCount += content.Diamond;
		Equips.Add(content.Equips);
		Items.Add(content.Skills);
		CostumePartFrag.Add(content.CostumeParts);
		JerseyFrags.Add(content.Jerseys);
		JerseyNumberFrags.Add(content.JerseyNumbers);
	}

	public ChestContent AsChestContent => new()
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
