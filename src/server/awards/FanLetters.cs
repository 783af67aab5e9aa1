using Zt4Proto;

namespace Server;

/// <summary>Sends players fan letters with rewards when they reach certain numbers of fans.</summary>
sealed class FanLetters
{
	readonly World world;
	readonly List<(uint NeedFans, List<Grant> Gifts)> letters = [];

	public LetterFromFans Message { get; } = new();

	public FanLetters(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("fan-letters"))
		{
			var letter = row.ToMessage<CartasDatas>();
			letters.Add((letter.NeedFans, row.Grants("AttachAwardDatas")));
			if (letter.LevelId != letters.Count)
				throw row.Fault($"letter {letter.LevelId} is out of order");
			letter.AttachAwardDatas.Add(letters[^1].Gifts.Select(g => new AttachAwardData
			{
				AttachAwardid = g.Item,
				AttachAwardNum = (uint)g.Count,
			}));
			Message.CartasDatas.Add(letter);
		}
	}

	/// <summary>Tells the client which fan letter the player can open next, if they have enough fans for it.</summary>
	public void Deliver(Session session)
	{
		if (OfferNextLetter(session.Player))
			world.Profiles.Push(session, PLAYER_DATA.PpCurrentCartasLevelid, PLAYER_DATA.PpLastCartasLevelid);
	}

	/// <returns>Whether a new fan letter is available</returns>
	bool OfferNextLetter(Player player)
	{
		var awards = player.Awards;
		if (awards.DueLetter != 0 || awards.LastOpenedLetter >= letters.Count || letters[awards.LastOpenedLetter].NeedFans > player.Fans)
			return false;

		awards.DueLetter = awards.LastOpenedLetter + 1;
		return true;
	}

	/// <summary>Returns how many fan letters the player hasn't opened yet.</summary>
	public int UnopenedCount(Player player) => letters.Count - player.Awards.LastOpenedLetter;

	public List<Gift> Open(Session session)
	{
		var player = session.Player;
		var awards = player.Awards;
		if (awards.DueLetter == 0 || !session.TryTakeFreeFirstUse("letter") && !session.TryUseVideo(SpecialTicket.FanLetter))
			return [];

		var gifts = world.Gifts.GiveInAnswer(session, letters[awards.DueLetter - 1].Gifts, "fan letter");
		world.Tasks.Count(player, TaskType.GetFansLetter);
		awards.LastOpenedLetter = awards.DueLetter;
		awards.DueLetter = 0;
		OfferNextLetter(player);
		return gifts;
	}
}
