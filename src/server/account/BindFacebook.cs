using Zt4Proto;

namespace Server;

sealed class BindFacebook : Handler<BindFacebookMsg>
{
	protected override void Handle(Session session, BindFacebookMsg ask)
	{
		var account = World.Bindings.Bind(session, AccontType.FaceBook, ask.Id);
		session.Send(new BindFacebookMsg { Success = account != null, Id = account ?? "", Name = ask.Name });
		session.Send(Bindings.List(session.Player));
	}
}
