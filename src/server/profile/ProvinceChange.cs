using Zt4Proto;

namespace Server;

sealed class ProvinceChange : Handler<ChangeProvince>
{
	protected override void Handle(Session session, ChangeProvince told)
	{
		if (told.Province.Length > 0 && Provinces.Known(told.Province).Length == 0)
			return;

		session.Player.Province = told.Province;
		World.Leaderboards.Update(session.Player);
	}
}
