using System.Security.Cryptography;
using System.Text;
using Zt4Proto;

namespace Server;

/// <summary>Manages account keys, registrations and the sessions of players.</summary>
sealed class Accounts(World world)
{
	public const uint FirstId = 100001;

	/// <summary>
	/// If a player's connection has been silent for longer than this many milliseconds, the player's next login closes it.
	/// </summary>
	const int DeadConnectionTime = 15_000;

	readonly RateLimiter<string> registrationLimiter = new(world,
		new(world.Settings.Int("LoginMsg", "accounts_an_hour"), 3600.0 / world.Settings.Int("LoginMsg", "accounts_an_hour")));

	/// <summary>Returns the id of the player with this account key, or 0. Also records when the key was last used.</summary>
	public uint UseKey(string key)
	{
		if (key.Length == 0)
			return 0;

		var hash = Hash(key);
		if (world.Store.Query("SELECT player FROM account_key WHERE hash = $1", r => (uint)r.GetInt64(0), hash) is not [var id])
			return 0;

		world.Store.Change("UPDATE account_key SET used = $2 WHERE hash = $1", hash, world.Now);
		return id;
	}

	/// <summary>Creates an account key for a player. The database only stores its hash.</summary>
	public string CreateKey(uint player, string kind)
	{
		var key = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
		world.Store.Change("INSERT INTO account_key (hash, player, kind, used) VALUES ($1, $2, $3, $4)", Hash(key), player, kind, world.Now);
		return key;
	}

	/// <summary>
	/// Returns the id of the player who has logged in last, or 0 if there is none. Ignores players whose client never received the account
	/// key.
	/// </summary>
	public uint LastPlayer => world.Store.Query("SELECT player FROM account_key ORDER BY used DESC", r => (uint)r.GetInt64(0))
		.Find(id => world.Players.Find(id) is { Unclaimed: false });

	static byte[] Hash(string key) => SHA256.HashData(Encoding.UTF8.GetBytes(key));

	/// <summary>Limits how many players can register from the same network address.</summary>
	public bool TryAcquireRegistration(string address) => registrationLimiter.TryAcquire(address);

	/// <summary>
	/// Frees the name of a new player whose client never received the account key, because nobody can log in to this account.
	/// </summary>
	public void DropIfUnclaimed(uint id)
	{
		if (world.Players.Find(id) is not { Unclaimed: true, Bindings.Count: 0 } player
			|| world.Online.TryGetValue(id, out var session) && world.ActiveMilliseconds - session.LastReceived <= DeadConnectionTime)
			return;

		if (session != null)
		{
			EndSession(session);
			session.Replaced = true;
			session.Pipe.Dispose();
		}
		world.Names.Release(player);
		world.Store.Change("DELETE FROM account_key WHERE player = $1", id);
	}

	public uint NextId() =>
		world.Store.Query("SELECT max(id) FROM player", r => r.IsDBNull(0) ? FirstId : Math.Max(FirstId, (uint)r.GetInt64(0) + 1))[0];

	/// <summary>Makes a connection the player's only active session, and ends the player's older session.</summary>
	public void StartSession(Session session, uint player)
	{
		if (world.Online.TryGetValue(player, out var previousSession) && previousSession != session)
		{
			EndSession(previousSession);
			previousSession.Replaced = true;
			if (world.ActiveMilliseconds - previousSession.LastReceived > DeadConnectionTime)
				previousSession.Pipe.Dispose();
			else
				previousSession.Send(new ReloginMsg());
		}
		session.HasLoadedProfile &= session.PlayerId == player;
		session.PlayerId = player;
		world.Online[player] = session;

		if (world.Matches.HasMatchOrResult(player))
			session.WhenInHub(() => world.Matches.Resume(player));
		else
			world.Matches.SettleInterrupted(session);
	}

	/// <summary>
	/// If a new player's registration couldn't be saved, resets the connection to its state before the login. The client can then register
	/// again.
	/// </summary>
	public void ResetIfNotStored(Session session)
	{
		if (session.PlayerId == 0 || world.Players.Find(session.PlayerId) != null)
			return;
		world.Online.Remove(session.PlayerId);
		(session.PlayerId, session.AccountKey) = (0, "");
	}

	public void EndSession(Session session)
	{
		world.Matchmaker.Stop(session.PlayerId);
		world.Matches.Disconnect(session.PlayerId);
		session.Videos.ReturnTickets(session.Player);
		session.Player.LastSeen = world.Now;
		world.Online.Remove(session.PlayerId);
	}
}
