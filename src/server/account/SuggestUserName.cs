using Zt4Proto;

namespace Server;

/// <summary>Proposes the digits that make "Player" a free name.</summary>
sealed class SuggestUserName : Handler<RequestDefaultUserName>
{
	public override bool BeforeLogin => true;

	protected override void Handle(Session session, RequestDefaultUserName request) =>
		session.Send(new RequestDefaultUserName { UserName = World.Names.Suggest("Player")["Player".Length..] });
}
