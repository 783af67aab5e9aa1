using Zt4Proto;

namespace Server;

/// <summary>
/// Changes the player's name and gender. Always respond with the current values, because the client applies them even after a refusal.
/// </summary>
sealed class ChangeNameAndGender : Handler<ChangePlayerDataMSg>
{
	PlayerFactory playerFactory = null!;

	protected override void Start()
	{
		playerFactory = new(World);
	}

	protected override void Handle(Session session, ChangePlayerDataMSg request)
	{
		var player = session.Player;
		var succeeded = request.Nickname == player.Nickname || Rename(player, request.Nickname);
		if (succeeded && request.Gender is "male" or "female" && player.Male != (request.Gender == "male"))
			ChangeGender(session, player);

		session.Send(new ChangePlayerDataMSg
		{
			Succeeded = succeeded,
			Nickname = player.Nickname,
			Gender = player.Male ? "male" : "female",
			HeadIcon = player.HeadIcon,
			RemainTime = World.Names.RenameCooldownLeft(player),
		});
	}

	bool Rename(Player player, string name)
	{
		if (World.Names.RenameCooldownLeft(player) > 0 || !World.Names.IsAllowed(name)
			|| World.Names.Owner(name) is not 0 and var owner && owner != player.Id)
			return false;

		World.Names.Release(player);
		World.Names.Register(name, player.Id);
		player.Nickname = name;
		player.NextRenameAt = World.Now + World.Names.RenameCooldown;
		return true;
	}

	/// <summary>Changes the player's gender, and replaces facial features that don't exist for it.</summary>
	void ChangeGender(Session session, Player player)
	{
		player.Male = !player.Male;
		var defaultFace = playerFactory.DefaultFace(player.Male);
		var face = player.Wardrobe.Face;
		foreach (var (part, worn, other) in face.Parts().Zip(defaultFace.Parts(), (a, b) => (a.Part, a.Look, b.Look)))
			if (!World.Outfits.FitsGender(player, worn))
				face.Set(part, other);
		session.Send(face);
	}
}
