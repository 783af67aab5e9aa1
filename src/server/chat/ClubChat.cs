/*
 * Cleans and rate-limits a club chat message, then hands the rebuilt line to Clubs.
 */
using Zt4Proto;

namespace Server;

sealed class ClubChat : ClubHandler<ClubChatMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChatMsg message)
	{
		var player = session.Player;
		// The address limit is counted separately for each club, but the player limit is shared
		// with the world chat.
		if (World.ChatRules.CleanIfAllowed(session, club.Id, message.MessageContent, message.ContentType) is { } text)
			World.Clubs.AddChatLine(club, new()
			{
				UserId = player.Id,
				HeadIcon = player.HeadIcon,
				Name = player.Nickname,
				ClubName = club.Name,
				ClubId = club.Id,
				MessageContent = text,
				SendTime = World.Now,
				Appearances = World.Outfits.Appearance(player),
				ContentType = message.ContentType,
			});
	}
}
