using Zt4Proto;

namespace Server;

/// <summary>Logs a player in with an account key or a sign-in service, or registers a new player.</summary>
sealed class Login : Handler<LoginMsg>
{
	PlayerFactory playerFactory = null!;

	public override bool BeforeLogin => true;

	protected override void Start() => playerFactory = new(World);

	protected override void Handle(Session session, LoginMsg request)
	{
		var service = ParseService(request.Type);
		if (service == null)
			session.VerifiedAccount = null;
		var id = World.Accounts.UseKey(request.DeviceToken);
		if (id != 0)
			LogIn(session, id, request.DeviceToken, request);
		else if (service != null && session.AccountKey.Length == 0 && (request.Nickname.Length == 0 || session.VerifiedAccount == null))
			LogInByToken(session, service.Value, request);
		else if (request.Nickname.Length == 0)
			Refuse(session, E_LOGIN_ERROR.LeNeedGender);
		else if (session.AccountKey.Length > 0)
			// If the client sends its registration twice, log in to the account that the first message has created.
			LogIn(session, session.PlayerId, session.AccountKey, request);
		else
			Register(session, request);
	}

	/// <summary>Returns the sign-in service that the player uses to log in, or null if they use an account key of this game.</summary>
	static AccontType? ParseService(string type) =>
		Enum.TryParse<AccontType>(type, ignoreCase: true, out var kind) && kind > AccontType.Velmora && Enum.IsDefined(kind) ? kind : null;

	/// <summary>
	/// Logs in with a sign-in service. If no player is linked to the sign-in account yet, the client registers a new player.
	/// </summary>
	void LogInByToken(Session session, AccontType service, LoginMsg request)
	{
		if (World.Bindings.VerifyToken(service, request.DeviceToken) is not { } account)
			Refuse(session, E_LOGIN_ERROR.LeInvalidPassword);
		else if (World.Bindings.Owner(service, account) is not 0 and var id)
			LogIn(session, id, World.Accounts.CreateKey(id, request.Type), request, isNewDevice: true);
		else
		{
			session.VerifiedAccount = (service, account);
			Refuse(session, E_LOGIN_ERROR.LeNeedGender);
		}
	}

	/// <param name="isNewDevice">Whether the player has just used a sign-in service to transfer an existing account to this device</param>
	void LogIn(Session session, uint id, string key, LoginMsg request, bool isNewDevice = false)
	{
		// If a different player has already logged in on this connection, close it. The client then opens a new one.
		if (session.PlayerId != 0 && session.PlayerId != id)
		{
			session.Pipe.Dispose();
			return;
		}
		var player = World.Players[id];

		// Limit changes of the time zone to one per day. Otherwise, players could claim their daily rewards twice.
		if (player.TimeZone != request.TimeZone && World.RemainingWait(player.TimeZoneChangedAt + 86400, 86400) == 0)
			(player.TimeZone, player.TimeZoneChangedAt) = (Math.Clamp(request.TimeZone, -12, 14), World.Now);
		session.AccountKey = key;
		World.Accounts.StartSession(session, id);
		session.Send(new LoginMsg { State = E_LOGIN_STATES.LsLoginOk, Id = id, DeviceToken = key, IsAutoSwitchAccount = isNewDevice });
	}

	void Register(Session session, LoginMsg request)
	{
		World.Accounts.DropIfUnclaimed(World.Names.Owner(request.Nickname));
		if (!World.Names.IsAllowed(request.Nickname) || !World.Names.IsFree(request.Nickname))
		{
			Refuse(session, E_LOGIN_ERROR.LeNeedNickname, World.Names.Suggest(request.Nickname));
			return;
		}
		if (!World.Accounts.TryAcquireRegistration(session.Address))
		{
			Refuse(session, E_LOGIN_ERROR.LsDbQueryInvalid, request.Nickname);
			return;
		}

		var id = World.Accounts.NextId();
		var player = playerFactory.Create(id, request);
		World.Players.Add(id, player);
		World.Mailbox.Post(player, MailKind.Welcome, World.Settings.Grants("new player", "mail_rewards"));
		World.Names.Register(request.Nickname, id);
		if (session.VerifiedAccount is (var kind, var account))
			World.Bindings.Bind(player, kind, account);
		LogIn(session, id, World.Accounts.CreateKey(id, request.Type), request);
	}

	/// <summary>
	/// Reports a failed login with an error code after which the client lets the player try again, instead of asking them to register.
	/// </summary>
	public override void Fail(Session session)
	{
		World.Accounts.ResetIfNotStored(session);
		Refuse(session, E_LOGIN_ERROR.LsDbQueryInvalid);
	}

	static void Refuse(Session session, E_LOGIN_ERROR error, string nickname = "") =>
		session.Send(new LoginMsg { State = E_LOGIN_STATES.LsLoginFailed, Error = error, Nickname = nickname });
}
