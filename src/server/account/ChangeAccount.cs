using System.Globalization;
using System.Net;
using Zt4Proto;

namespace Server;

/// <summary>
/// Switches a device to another player's account. The response contains the account key with which the client then logs in.
/// </summary>
sealed class ChangeAccount : Handler<SwitchAccount>
{
	public override bool BeforeLogin => true;

	protected override void Handle(Session session, SwitchAccount request)
	{
		var byKey = request.AccountType == AccontType.Velmora;
		var id = byKey ? World.Accounts.UseKey(request.AccountId)
			: request.AccountType == AccontType.UserId ? FindByNumber(session, request.AccountId)
			: World.Bindings.Find(request.AccountType, request.AccountId);
		session.Send(new SwitchAccount
		{
			AccountType = request.AccountType,
			AccountId = request.AccountId,
			Sucess = id != 0,
			DeviceToken = id != 0 ? byKey ? request.AccountId : World.Accounts.CreateKey(id, request.AccountType.ToString()) : session.AccountKey,
		});
	}

	/// <summary>
	/// Lets developers log in as any player by entering the player's id. This requires no account key, so it only works on a debug server
	/// and from the same computer.
	/// </summary>
	uint FindByNumber(Session session, string number) =>
		World.IsDebug && IPAddress.TryParse(session.Address, out var from) && IPAddress.IsLoopback(from)
			&& uint.TryParse(number, CultureInfo.InvariantCulture, out var id) && World.Players.Find(id) != null ? id : 0;
}
