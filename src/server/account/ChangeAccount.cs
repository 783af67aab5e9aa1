using Zt4Proto;

namespace Server;

/// <summary>
/// Leads this device to the player of a bound account. The game quits afterwards and logs in with the key of the answer,
/// so a refusal must carry the present one.
/// </summary>
sealed class ChangeAccount : Handler<SwitchAccount>
{
	protected override void Handle(Session session, SwitchAccount ask)
	{
		var id = World.Bindings.Find(ask.AccountType, ask.AccountId);
		session.Send(new SwitchAccount
		{
			AccountType = ask.AccountType,
			AccountId = ask.AccountId,
			Sucess = id != 0,
			DeviceToken = id != 0 ? World.Accounts.NewKey(id, ask.AccountType.ToString()) : session.Key,
		});
	}
}
