using Zt4Proto;

namespace Server;

/// <summary>
/// The client has received all rewards up to the given one. Clients also send this message after each login, to get the rewards that they
/// have missed.
/// </summary>
sealed class ConfirmReward : Handler<GainRewardMsg>
{
	public override bool IsFrequent => true;

	protected override void Handle(Session session, GainRewardMsg request) => World.Gifts.Confirm(session, request.Id);
}
