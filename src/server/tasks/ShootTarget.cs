using Zt4Proto;

namespace Server;

sealed class ShootTarget : Handler<GetGameReward>
{
	protected override void Handle(Session session, GetGameReward ask) => session.Send(World.TargetGames.Shoot(session, ask.ShowReward));

	public override void Fail(Session session) => session.Send(new GetGameReward { RemianGdCount = session.Player.Tasks.Game.Balls, ExtraGdCount = -1 });
}
