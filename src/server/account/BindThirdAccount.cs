/*
 * Links an account of whichever service the request names; if Bind returns null, ThirdId is empty,
 * and the current links follow regardless.
 */
using Zt4Proto;

namespace Server;

sealed class BindThirdAccount : Handler<BindThirdAccountMsg>
{
	protected override void Handle(Session session, BindThirdAccountMsg request)
	{
		var account = World.Bindings.Bind(session, request.ThirdType, request.ThirdId);
		session.Send(new BindThirdAccountMsg
		{
			ThirdType = request.ThirdType,
			ThirdId = account ?? "",
			PLayerId = session.PlayerId,
			Successed = account != null,
		});
		session.Send(Bindings.List(session.Player));
	}
}
