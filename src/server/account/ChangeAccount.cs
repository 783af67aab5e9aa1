using System.Globalization;
using System.Net;
using Zt4Proto;

namespace Server;

/// <summary>
/// Leads this device to the player of a bound account, or to the one whose key another machine has shown him. The game
/// logs in anew afterwards with the key of the answer, so a refusal must carry the present one.
/// </summary>
sealed class ChangeAccount : Handler<SwitchAccount>
{
	public override bool BeforeLogin => true;

	protected override void Handle(Session session, SwitchAccount request)
	{
		var byKey = request.AccountType == AccontType.Velmora;
		var id = byKey ? World.Accounts.Find(request.AccountId) : request.AccountType == AccontType.UserId ? FindByNumber(session, request.AccountId) : World.Bindings.Find(request.AccountType, request.AccountId);
		session.Send(new SwitchAccount
		{
			AccountType = request.AccountType,
			AccountId = request.AccountId,
			Sucess = id != 0,
			DeviceToken = id != 0 ? byKey ? request.AccountId : World.Accounts.NewKey(id, request.AccountType.ToString()) : session.Key,
		});
	}

	/// <summary>Everybody can see a player's number, so it opens his account only to developers at this machine.</summary>
	uint FindByNumber(Session session, string number) =>
		World.IsDebug && IPAddress.TryParse(session.Address, out var from) && IPAddress.IsLoopback(from)
			&& uint.TryParse(number, CultureInfo.InvariantCulture, out var id) && World.Players.Find(id) != null ? id : 0;
}
