using System.Security.Cryptography;
using System.Text;
using Zt4Proto;

namespace Server;

/// <summary>Links accounts of sign-in services, such as Google, to players.</summary>
sealed class Bindings(World world)
{
	readonly List<Grant> rewards = world.Settings.Grants("BindThirdAccountMsg", "rewards");

	static byte[] Hash(AccontType kind, string account) => SHA256.HashData(Encoding.UTF8.GetBytes($"{kind}:{account}"));

	/// <summary>Returns the id of the player linked to a sign-in account, or 0 if there is none.</summary>
	public uint Find(AccontType kind, string token) => VerifyToken(kind, token) is { } account ? Owner(kind, account) : 0;

	/// <summary>Returns the sign-in account that a login token belongs to, or null if the token is invalid.</summary>
	public string? VerifyToken(AccontType kind, string token) =>
		world.Signatures.VerifyToken(Signatures.ServiceName(kind), token, world.Now);

	/// <returns>The id of the player who has linked this sign-in account, or 0 if there is none</returns>
	public uint Owner(AccontType kind, string account) =>
		world.Store.Query("SELECT player FROM binding WHERE hash = $1", r => (uint)r.GetInt64(0), Hash(kind, account)) is [var id] ? id : 0;

	/// <returns>The linked sign-in account, or null if the login token is invalid or the account can't be linked</returns>
	public string? Bind(Session session, AccontType kind, string token) =>
		VerifyToken(kind, token) is { } account && Bind(session.Player, kind, account) ? account : null;

	/// <summary>
	/// Links a sign-in account to a player. Returns false if the account is already linked, or if the player has already linked another
	/// account of the same service.
	/// </summary>
	public bool Bind(Player player, AccontType kind, string account)
	{
		if (Owner(kind, account) != 0 || player.Bindings.Any(b => b.Type == kind))
			return false;

		world.Store.Change("INSERT INTO binding (hash, player) VALUES ($1, $2)", Hash(kind, account), player.Id);
		player.Bindings.Add(new AccountBindingInfo { Type = kind, ThirdId = account });
		if (!player.BindingPaid)
			world.Gifts.Give(player, rewards, "account bound");
		player.BindingPaid = true;
		return true;
	}

	public static GetAccountBindingMsg List(Player player) => new() { Infos = { player.Bindings } };
}
