using Zt4Proto;

namespace Server;

sealed class TakeDailyEnergy : Handler<GetDailyEnergy>
{
	protected override void Handle(Session session, GetDailyEnergy request)
	{
		// 0 only asks how things stand: an answer of the same kind would show gifts.
		if (request.Id != 0)
		{
			var reward = World.EnergyWindows.Take(session, request.Id);
			session.Send(new GetDailyEnergy { Id = request.Id, Success = reward != null, Reward = reward, Ads = request.Ads });
		}
		session.Send(World.EnergyWindows.Message(session.Player));
	}
}
