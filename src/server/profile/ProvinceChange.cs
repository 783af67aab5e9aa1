/*
 * Stores the province that a player chooses, then updates their leaderboard entry. An empty
 * province is accepted too.
 */
using Zt4Proto;

namespace Server;

sealed class ProvinceChange : Handler<ChangeProvince>
{
	protected override void Handle(Session session, ChangeProvince message)
	{
		// ValidOrEmpty returns empty text for an unknown province, so the length test tells that
		// apart from a deliberately empty choice.
		if (message.Province.Length > 0 && Provinces.ValidOrEmpty(message.Province).Length == 0)
			return;

		session.Player.Province = message.Province;
		World.Leaderboards.Update(session.Player);
	}
}
