using Zt4Proto;

namespace Server;

sealed class ClubChat : ClubHandler<ClubChatMsg>
{
	ChatRules rules = null!;

	protected override void Start() => rules = new(World.Settings);

	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChatMsg said)
	{
		var player = session.Player;
		if (rules.Check(session, said.MessageContent, said.ContentType, World.Milliseconds) is { } text)
			World.Clubs.Say(club, new()
			{
				UserId = player.Id,
				HeadIcon = player.HeadIcon,
				Name = player.Nickname,
				ClubName = club.Name,
				ClubId = club.Id,
				MessageContent = text,
				SendTime = World.Now,
				Appearances = World.Outfits.Look(player),
				ContentType = said.ContentType,
			});
	}
}
