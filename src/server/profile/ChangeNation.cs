using Zt4Proto;

namespace Server;

sealed class ChangeNation : Handler<ChangeUserNation>
{
	protected override void Handle(Session session, ChangeUserNation told)
	{
		if (World.Nations.Has(told.NationName))
			session.Player.Nation = told.NationName;
	}
}
