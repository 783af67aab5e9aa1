using Zt4Proto;

namespace Server;

sealed class TakeDailyEnergy : Handler<GetDailyEnergy>
{
	protected override void Handle(Session session, GetDailyEnergy request)
	{
		// A request with id 0 doesn't claim any energy. The client only wants to know when free energy is available.
		if (request.Id != 0)
		{
			var reward = World.DailyEnergy.Take(session, request.Id);
			session.Send(new GetDailyEnergy { Id = request.Id, Success = reward != null, Reward = reward, Ads = request.Ads });
		}
		session.Send(World.DailyEnergy.Message(session.Player));
	}
}
