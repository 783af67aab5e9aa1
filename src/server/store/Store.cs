using Google.Protobuf;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

/// <summary>
/// The player database, which collects the changes of successful requests until the next commit saves them. Don't send any responses to
/// clients before the commit.
/// </summary>
sealed partial class Store : IDisposable
{
	/// <summary>
	/// The SQL statements that update the database from each version to the next. Only add entries at the end, because existing databases
	/// have already run the others.
	/// </summary>
	static readonly string[] Migrations =
	[
		"""
		CREATE TABLE player (id INTEGER PRIMARY KEY, data BLOB NOT NULL);
		CREATE TABLE robot (id INTEGER PRIMARY KEY, data BLOB NOT NULL);
		CREATE TABLE league_group (id INTEGER PRIMARY KEY, data BLOB NOT NULL);
		CREATE TABLE standing (
			player INTEGER PRIMARY KEY, level INTEGER NOT NULL, province TEXT NOT NULL, trophies INTEGER NOT NULL,
			week INTEGER NOT NULL, points INTEGER NOT NULL, streak INTEGER NOT NULL);
		CREATE INDEX standing_points ON standing (week, points);
		CREATE INDEX standing_trophies ON standing (trophies);
		CREATE TABLE bet (event INTEGER, player INTEGER, outcome INTEGER NOT NULL, coins INTEGER NOT NULL, PRIMARY KEY (event, player)) WITHOUT ROWID;
		CREATE TABLE bet_result (event INTEGER PRIMARY KEY, outcome INTEGER NOT NULL, score TEXT NOT NULL);
		CREATE TABLE purchase (order_id TEXT PRIMARY KEY, player INTEGER NOT NULL, product TEXT NOT NULL, time INTEGER NOT NULL) WITHOUT ROWID;
		CREATE TABLE club (id INTEGER PRIMARY KEY, data BLOB NOT NULL);
		CREATE TABLE club_name (name TEXT PRIMARY KEY COLLATE NOCASE, club INTEGER NOT NULL) WITHOUT ROWID;
		CREATE TABLE world_line (id INTEGER PRIMARY KEY, data BLOB NOT NULL);
		CREATE TABLE nickname (name TEXT PRIMARY KEY COLLATE NOCASE, player INTEGER NOT NULL) WITHOUT ROWID;
		CREATE TABLE account_key (hash BLOB PRIMARY KEY, player INTEGER NOT NULL, kind TEXT NOT NULL, used INTEGER NOT NULL) WITHOUT ROWID;
		CREATE TABLE ledger (player INTEGER NOT NULL, time INTEGER NOT NULL, cause TEXT NOT NULL, item INTEGER NOT NULL, count INTEGER NOT NULL);
		CREATE TABLE binding (hash BLOB PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
		CREATE TABLE click (day INTEGER, button TEXT, count INTEGER NOT NULL, PRIMARY KEY (day, button)) WITHOUT ROWID;
		CREATE INDEX ledger_player ON ledger (player, time);
		""",
		// If two existing player names look the same, reserve the name for the player who registered first.
		"""
		CREATE TABLE name_look (look TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
		INSERT OR IGNORE INTO name_look (look, player) SELECT look(name), player FROM nickname ORDER BY player;
		DROP TABLE nickname;
		""",
		// Bets used to refer to their match by a running number. There were three matches a week: on Monday, Wednesday and Friday. Replace
		// each number with the day of the match.
		"""
		UPDATE bet SET event = 4 + event / 3 * 7 + event % 3 * 2;
		UPDATE bet_result SET event = 4 + event / 3 * 7 + event % 3 * 2;
		CREATE TABLE bet_match (event INTEGER PRIMARY KEY, rule INTEGER NOT NULL);
		""",
	];

	/// <summary>SQLite's error codes for a full disk, a damaged file and a file that isn't a database.</summary>
	const int DiskFull = 13, Corrupt = 11, NotADatabase = 26;

	const int MaxCheckedPlayers = 20;

	readonly string folder, path;
	readonly TimeProvider time;
	readonly SqliteConnection connection;
	readonly FileStream lockFile;
	readonly Dictionary<string, SqliteCommand> commands = [];
	bool inTransaction, hasRequestChanges;

	/// <summary>Opens the player database in a folder, or creates a new one.</summary>
	/// <exception cref="IOException">Thrown if another server uses the same folder.</exception>
	/// <exception cref="DamagedStoreException">Thrown if the database is damaged, or if only its backups exist.</exception>
	/// <exception cref="DiskFullException">Thrown if the disk is full.</exception>
	/// <exception cref="InvalidDataException">
	/// Thrown if the database can't be opened for another reason, for example because a newer version of the game has saved it.
	/// </exception>
	public Store(string folder, TimeProvider time)
	{
		Directory.CreateDirectory(folder);
		lockFile = LockFolder(folder);
		(this.folder, this.time, path) = (folder, time, PathIn(folder));
		connection = new(ConnectionString(path));
		try
		{
			var lacksFinalBackup = File.Exists(path) && EndedWithoutBackup(folder);
			if (!File.Exists(path))
			{
				// There are backups but no database, so report the loss instead of creating an empty one.
				if (Backups(folder).Length > 0)
					throw new DamagedStoreException("it is missing");
				Create(path);
			}
			connection.Open();
			CheckIntegrity(connection);
			Execute("PRAGMA journal_mode = WAL");
			Execute("PRAGMA synchronous = NORMAL");
			connection.CreateFunction<string, string>("look", TextFilter.Skeleton, isDeterministic: true);
			Migrate();
			needsBackup = lacksFinalBackup;
		}
		catch (Exception e) when (e is SqliteException or DamagedStoreException or InvalidDataException)
		{
			Close();
			// Don't suggest restoring a backup if the disk is full, because the database is still intact.
			if (e is SqliteException { SqliteErrorCode: DiskFull })
				throw new DiskFullException(e);
			var reason = $"Can't open {path}: {e.Message.TrimEnd('.')}.";
			if (e is not (DamagedStoreException or SqliteException { SqliteErrorCode: Corrupt or NotADatabase }))
				throw new InvalidDataException(reason, e);

			var backup = LatestBackup(folder);
			throw new DamagedStoreException($"{reason} {RecoveryAdvice(backup)}", e)
			{
				LatestBackup = backup == null ? null : TimeZoneInfo.ConvertTimeFromUtc(BackupTime(backup), time.LocalTimeZone),
			};
		}
	}

	static string PathIn(string folder) => Path.Combine(folder, "server.db");

	static string ConnectionString(string path, SqliteOpenMode mode = SqliteOpenMode.ReadWriteCreate) =>
		new SqliteConnectionStringBuilder { DataSource = path, Mode = mode, Pooling = false }.ToString();

	/// <summary>Creates a new database under a temporary name, so that a crash can't leave an incomplete one.</summary>
	static void Create(string path)
	{
		var temporaryPath = path + ".new";
		// Delete leftover files, because SQLite would apply an old write-ahead log to the new database.
		foreach (var old in new[] { temporaryPath, path + "-wal", path + "-shm" })
			File.Delete(old);
		using (SqliteConnection database = new(ConnectionString(temporaryPath)))
		{
			database.Open();
			using var command = database.CreateCommand();
			command.CommandText = $"BEGIN; {Migrations[0]} PRAGMA user_version = 1; COMMIT";
			command.ExecuteNonQuery();
		}
		File.Move(temporaryPath, path);
	}

	/// <summary>Throws an exception if the database is damaged or empty.</summary>
	static void CheckIntegrity(SqliteConnection connection)
	{
		using var command = connection.CreateCommand();
		command.CommandText = "PRAGMA quick_check(1)";
		if (command.ExecuteScalar() is not "ok" and var fault)
			throw new DamagedStoreException($"{fault}");
		command.CommandText = "SELECT count(*) FROM sqlite_schema";
		if (command.ExecuteScalar() is 0L)
			throw new DamagedStoreException("it is empty");

		// If a player record is damaged, the server can't start until a backup is restored, and all players lose some progress. On a large
		// server, a single damaged record isn't worth that, so only check the records on small servers.
		command.CommandText = "SELECT data FROM player WHERE (SELECT count(*) FROM (SELECT 1 FROM player LIMIT $1)) < $1";
		command.Parameters.AddWithValue("$1", MaxCheckedPlayers);
		using var players = command.ExecuteReader();
		while (players.Read())
			try
			{
				Player.Parser.ParseFrom(players.GetFieldValue<byte[]>(0));
			}
			catch (InvalidProtocolBufferException e)
			{
				throw new DamagedStoreException("a player's data can't be read", e);
			}
	}

	/// <summary>Prevents two servers from using the same folder, because they would overwrite each other's changes.</summary>
	static FileStream LockFolder(string folder)
	{
		try
		{
			return new(Path.Combine(folder, "server.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
		}
		catch (IOException e)
		{
			throw new IOException($"Another server is already running in {folder}", e);
		}
	}

	void Migrate()
	{
		var version = Query("PRAGMA user_version", r => r.GetInt32(0))[0];
		if (version > Migrations.Length)
			throw new InvalidDataException("it was saved by a newer version of the game, so use that version");

		for (; version < Migrations.Length; version++)
		{
			Change(Migrations[version]);
			Change($"PRAGMA user_version = {version + 1}");
			Commit();
		}
	}

	/// <summary>Whether a full disk has cancelled the SQLite transaction, so that all changes since the last commit are lost.</summary>
	bool IsTransactionLost => inTransaction && raw.sqlite3_get_autocommit(connection.Handle) != 0;

	/// <summary>Executes an SQL statement that changes data.</summary>
	/// <returns>The number of changed rows</returns>
	/// <exception cref="DiskFullException">
	/// Thrown if the disk was full during an earlier change, because all changes since the last commit are lost.
	/// </exception>
	public int Change(string sql, params ReadOnlySpan<object?> values)
	{
		if (IsTransactionLost)
			throw new DiskFullException();
		if (!inTransaction)
			Execute("BEGIN IMMEDIATE");
		inTransaction = true;
		if (!hasRequestChanges)
			Execute("SAVEPOINT unit");
		hasRequestChanges = true;
		return Command(sql, values).ExecuteNonQuery();
	}

	/// <summary>Tests whether the database can be written, without changing it.</summary>
	public void TestWrite() => Change($"PRAGMA user_version = {Migrations.Length}");

	public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
	{
		List<T> rows = [];
		using var reader = Command(sql, values).ExecuteReader();
		while (reader.Read())
			rows.Add(read(reader));
		return rows;
	}

	public void KeepRequestChanges()
	{
		if (hasRequestChanges && !IsTransactionLost)
			Execute("RELEASE unit");
		hasRequestChanges = false;
	}

	public void UndoRequest()
	{
		if (hasRequestChanges && !IsTransactionLost)
		{
			Execute("ROLLBACK TO unit");
			Execute("RELEASE unit");
		}
		hasRequestChanges = false;
	}

	/// <summary>Saves all changes since the last commit.</summary>
	/// <returns>Whether there were any changes</returns>
	/// <exception cref="DiskFullException">Thrown if the disk is full and the changes are lost.</exception>
	public bool Commit()
	{
		if (IsTransactionLost)
			throw new DiskFullException();
		KeepRequestChanges();
		if (!inTransaction)
			return false;

		Execute("COMMIT");
		inTransaction = false;
		needsBackup = true;
		return true;
	}

	/// <summary>Discards all changes since the last commit.</summary>
	public void Rollback()
	{
		if (inTransaction && !IsTransactionLost)
			Execute("ROLLBACK");
		inTransaction = hasRequestChanges = false;
	}

	void Execute(string sql) => Command(sql, []).ExecuteNonQuery();

	SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
	{
		if (!commands.TryGetValue(sql, out var command))
		{
			commands[sql] = command = connection.CreateCommand();
			command.CommandText = sql;
			for (var i = 0; i < values.Length; i++)
				command.Parameters.Add(new() { ParameterName = $"${i + 1}" });
		}
		for (var i = 0; i < values.Length; i++)
			command.Parameters[i].Value = values[i] ?? DBNull.Value;
		return command;
	}

	public void Dispose()
	{
		foreach (var command in commands.Values)
			command.Dispose();
		// Closing the connection writes all recent changes from the write-ahead log to the main database file.
		connection.Dispose();
		StartBackup();
		abortBackup = !backupTask.Wait(backupTimeout);
		backupTask.Wait();
		Close();
	}

	void Close()
	{
		connection.Dispose();
		lockFile.Dispose();
	}
}
