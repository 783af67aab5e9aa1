using Zt4Proto;

namespace Server;

sealed class BindThirdAccount : Handler<BindThirdAccountMsg>
{
	protected override void Handle(Session session, BindThirdAccountMsg ask)
	{
		var account = World.Bindings.Bind(session, ask.ThirdType, ask.ThirdId);
		session.Send(new BindThirdAccountMsg
		{
			ThirdType = ask.ThirdType,
			ThirdId = account ?? "",
			PLayerId = session.PlayerId,
			Successed = account != null,
		});
		session.Send(Bindings.List(session.Player));
	}
}
