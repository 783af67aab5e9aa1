using System.Security.Cryptography;
using System.Text;
using Zt4Proto;

namespace Server;

/// <summary>Accounts of sign-in services that lead to a player. Such an account belongs to one player only.</summary>
sealed class Bindings(World world)
{
	readonly List<Grant> rewards = world.Settings.Grants("BindThirdAccountMsg", "rewards");

	static byte[] Hash(AccontType kind, string account) => SHA256.HashData(Encoding.UTF8.GetBytes($"{kind}:{account}"));

	/// <summary>0 when the account is not proven or leads nowhere.</summary>
	public uint Find(AccontType kind, string proof) => Account(kind, proof) is { } account ? Owner(kind, account) : 0;

	/// <summary>Null when it is not proven.</summary>
	public string? Account(AccontType kind, string proof) => world.Signatures.Account(Signatures.Of(kind), proof, world.Now);

	/// <summary>0 for an account that leads nowhere.</summary>
	public uint Owner(AccontType kind, string account) =>
		world.Store.Query("SELECT player FROM binding WHERE hash = $1", r => (uint)r.GetInt64(0), Hash(kind, account)) is [var id] ? id : 0;

	/// <returns>The account's id, or null if it is not proven or bound already.</returns>
	public string? Bind(Session session, AccontType kind, string proof) =>
		Account(kind, proof) is { } account && Bind(session.Player, kind, account) ? account : null;

	/// <returns>False for an account that leads to a player already, and for a player who has one of this kind.</returns>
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
