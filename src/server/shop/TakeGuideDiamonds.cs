using Zt4Proto;

namespace Server;

/// <summary>Gives the player the diamonds that the coach promises in the tutorial, but only once.</summary>
sealed class TakeGuideDiamonds : Handler<GetDiamondAfterDiamond>
{
	int count;

	protected override void Start() => count = World.Settings.Int("GetDiamondAfterDiamond", "count");

	protected override void Handle(Session session, GetDiamondAfterDiamond request)
	{
		var given = session.TryTakeFreeFirstUse("guide diamonds") ? count : 0;
		World.Wallet.AddDiamonds(session.Player, given, "guide");
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		session.Send(new GetDiamondAfterDiamond { Count = given });
	}
}
