using Zt4Proto;

namespace Server;

/// <summary>Joins an open club, or applies to one that chooses its members.</summary>
sealed class JoinAClub : Handler<JoinClubMsg>
{
	protected override void Handle(Session session, JoinClubMsg ask)
	{
		var player = session.Player;
		if (World.Clubs.Find(ask.ClubId) is not { } club || !World.Clubs.MayJoin(club, player))
		{
			// Any other number would mean a new member.
			session.Send(new JoinClubMsg { ClubId = ask.ClubId, UserId = player.Id });
			return;
		}
		if (club.Join == JoinSwitch.JoinOn)
		{
			World.Clubs.Join(club, player);
			return;
		}

		var applied = club.Requests.Any(r => r.UserId == player.Id)
			|| World.Clubs.All.Count(c => c.Requests.Any(r => r.UserId == player.Id)) < World.Clubs.Rules.MostRequests && Apply(club, player);
		session.Send(new JoinClubMsg { Succeeded = applied, ClubId = club.Id, ClubName = club.Name, UserId = player.Id });
	}

	bool Apply(Club club, Player player)
	{
		var request = new JoinClubRequestMsg
		{
			UserId = player.Id,
			UserName = player.Nickname,
			HeadIcon = player.HeadIcon,
			CurrentFans = (int)player.Fans,
			Nation = player.Nation,
			RequestTime = World.Now,
		};
		club.Requests.Add(request);

		// Nobody else holds a list of them.
		if (club.Members.FirstOrDefault(m => m.Job == ClubJobPos.Cdr) is { } president && World.Online.TryGetValue(president.Player, out var session))
			session.Send(request);
		return true;
	}
}
