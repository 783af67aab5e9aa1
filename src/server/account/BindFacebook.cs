/*
 * Links a Facebook account through Bindings.Bind; a null result becomes an empty Id, and the
 * current links follow either way.
 */
using Zt4Proto;

namespace Server;

sealed class BindFacebook : Handler<BindFacebookMsg>
{
	protected override void Handle(Session session, BindFacebookMsg request)
	{
		var account = World.Bindings.Bind(session, AccontType.FaceBook, request.Id);
		session.Send(new BindFacebookMsg { Success = account != null, Id = account ?? "", Name = request.Name });
		session.Send(Bindings.List(session.Player));
	}
}
