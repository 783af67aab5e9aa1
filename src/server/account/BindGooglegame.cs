/*
 * Links a Google account through Bindings.Bind, reports a null result as a failure, then sends the
 * player's current links.
 */
using Zt4Proto;

namespace Server;

sealed class BindGooglegame : Handler<BindGooglegameMsg>
{
	protected override void Handle(Session session, BindGooglegameMsg request)
	{
		var account = World.Bindings.Bind(session, AccontType.Google, request.GooglegameId);
		session.Send(new BindGooglegameResultMsg { Successed = account != null, GooglegameId = account ?? "" });
		session.Send(Bindings.List(session.Player));
	}
}
