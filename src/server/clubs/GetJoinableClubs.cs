using Zt4Proto;

namespace Server;

/// <summary>
/// Sends a page of clubs that the player can join. Clubs of people with whom the player has recently played or chatted come first.
/// </summary>
sealed class GetJoinableClubs : Handler<NextCanJoinClubsMsg>
{
	const int MaxPerPage = 10;

	protected override void Handle(Session session, NextCanJoinClubsMsg request)
	{
		var player = session.Player;
		var chatPartners = World.WorldChat.ChatPartners(player.Id);
		var clubs = World.Clubs.All
			.Where(c => c.Join != JoinSwitch.JoinOff && c.Members.Count < World.Clubs.Rules.MaxMembers && c.JoinFans <= player.Fans)
			.OrderByDescending(c => Clubs.IsFoundedByPlayer(c)
				&& c.Members.Any(m => chatPartners.Contains(m.Player) || World.Matches.Acquaintances.HaveMet(player.Id, m.Player)))
			.ThenByDescending(Clubs.IsFoundedByPlayer).ThenBy(c => HashCode.Combine(c.Id, session.ConnectionNumber))
			.Skip(Math.Max(0, request.OffsetIndex)).Take(Math.Clamp(request.Count, 1, MaxPerPage));
		session.Send(new NextCanJoinClubsMsg
		{
			OffsetIndex = request.OffsetIndex,
			Count = request.Count,
			Clubs = { clubs.Select(World.Clubs.Record) },
		});
	}
}
