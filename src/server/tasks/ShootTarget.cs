/*
 * Answers a shot with the prize that TargetGames.Shoot draws.
 */
using Zt4Proto;

namespace Server;

sealed class ShootTarget : Handler<GetGameReward>
{
	protected override void Handle(Session session, GetGameReward request) => session.Send(World.TargetGames.Shoot(session, request.ShowReward));

	/// <summary>
	/// Names no prize, and the -1 offers no extra ball.
	/// </summary>
	public override void Fail(Session session) =>
		session.Send(new GetGameReward { RemianGdCount = session.Player.Tasks.Game.Balls, ExtraGdCount = -1 });
}
