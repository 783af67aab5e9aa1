using Zt4Proto;

namespace Server;

/// <summary>Suggests a free player name that consists of "Player" and a number. The response only contains the number.</summary>
sealed class SuggestUserName : Handler<RequestDefaultUserName>
{
	public override bool BeforeLogin => true;

	protected override void Handle(Session session, RequestDefaultUserName request) =>
		session.Send(new RequestDefaultUserName { UserName = World.Names.Suggest("Player")["Player".Length..] });
}
