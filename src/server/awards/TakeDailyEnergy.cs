using Zt4Proto;

namespace Server;

sealed class TakeDailyEnergy : Handler<GetDailyEnergy>
{
	protected override void Handle(Session session, GetDailyEnergy ask)
	{
		// 0 only asks how things stand: an answer of the same kind would show gifts.
		if (ask.Id != 0)
		{
			var reward = World.EnergyWindows.Take(session, ask.Id);
			session.Send(new GetDailyEnergy { Id = ask.Id, Success = reward != null, Reward = reward, Ads = ask.Ads });
		}
		session.Send(World.EnergyWindows.Message(session.Player));
	}
}
