using Zt4Proto;

namespace Server;

/// <summary>A page of clubs that take the player, those of people first. Their order stays for the session.</summary>
sealed class ClubsToJoin : Handler<NextCanJoinClubsMsg>
{
	const int MostOnPage = 10;

	protected override void Handle(Session session, NextCanJoinClubsMsg ask)
	{
		var player = session.Player;
		var clubs = World.Clubs.All
			.Where(c => c.Join != JoinSwitch.JoinOff && c.Members.Count < World.Clubs.Rules.MostMembers && c.JoinFans <= player.Fans)
			.OrderByDescending(Clubs.IsOfPeople).ThenBy(c => HashCode.Combine(c.Id, session.LinkNumber))
			.Skip(Math.Max(0, ask.OffsetIndex)).Take(Math.Clamp(ask.Count, 1, MostOnPage));
		session.Send(new NextCanJoinClubsMsg { OffsetIndex = ask.OffsetIndex, Count = ask.Count, Clubs = { clubs.Select(World.Clubs.Record) } });
	}
}
