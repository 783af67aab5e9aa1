/*
 * Checks a world chat message, rebuilds it from the server's own player and club data, then has
 * WorldChat store and broadcast it.
 */
using Zt4Proto;

namespace Server;

/// <summary>Sends a player's chat message to all players. A message with a club id invites them to join the club.</summary>
sealed class Chat : Handler<ChatMsg>
{
	protected override void Handle(Session session, ChatMsg message)
	{
		var player = session.Player;
		var club = World.Clubs.Of(player);
		var isAdvert = message.ClubId != 0;
		// The order matters: an invitation without a joinable club uses up no limit, and the
		// club's advert turn is taken only once the text has passed.
		if (isAdvert && club is null or { Join: JoinSwitch.JoinOff }
			|| World.ChatRules.CleanIfAllowed(session, 0, message.MessageContent, message.ContentType) is not { } text
			|| isAdvert && !World.ChatRules.TryAcquireAdvert(club!))
			return;

		var line = new ChatMsg
		{
			UserId = player.Id,
			HeadIcon = player.HeadIcon,
			Name = player.Nickname,
			ClubName = club?.Name ?? "",
			MessageContent = text,
			SendTime = World.Now,
			Nation = player.Nation,
			Appearances = World.Outfits.Appearance(player),
			ContentType = message.ContentType,
		};
		// Any nonzero id in the request only marks an invitation; the club shown is the player's
		// own.
		if (isAdvert)
		{
			(line.ClubId, line.ClubIcon, line.ClubIconColor) = (club!.Id, club.Flag1, club.Flag1Color);
			(line.ClubIconBg, line.ClubIconBgColor, line.NationIcon) = (club.Flag2, club.Flag2Color, club.Nation);
		}
		World.WorldChat.AddLine(line);
		if (isAdvert)
			World.ClubRobots.OnClubAdvertised(club!);
		if (message.ContentType == ChatContentType.Emoji)
			World.Tasks.Count(player, TaskType.SendEmoj);
	}
}
