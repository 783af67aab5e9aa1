using Google.Protobuf;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

/// <summary>
/// The file in which everything is kept. The changes of a request belong together: Keep holds all of them
/// or Undo drops them. What was kept gathers in one transaction until Commit, and nobody is told of it before.
/// </summary>
sealed partial class Store : IDisposable
{
	/// <summary>Each entry lifts the file by one version. Only ever add to the end.</summary>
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
		// Of two names that have looked the same so far, the older player's is taken.
		"""
		CREATE TABLE name_look (look TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
		INSERT OR IGNORE INTO name_look (look, player) SELECT look(name), player FROM nickname ORDER BY player;
		DROP TABLE nickname;
		""",
		// Matches to bet on were numbered in turn, with one on Monday, Wednesday and Friday each. Now their day is their number.
		"""
		UPDATE bet SET event = 4 + event / 3 * 7 + event % 3 * 2;
		UPDATE bet_result SET event = 4 + event / 3 * 7 + event % 3 * 2;
		CREATE TABLE bet_match (event INTEGER PRIMARY KEY, rule INTEGER NOT NULL);
		""",
	];

	/// <summary>SQLite's codes for a disk without room, and for a file that is damaged or no store at all.</summary>
	const int Full = 13, Corrupt = 11, NotADatabase = 26;

	const int MaxCheckedPlayers = 20;

	readonly string folder, path;
	readonly TimeProvider time;
	readonly SqliteConnection connection;
	readonly FileStream lockFile;
	readonly Dictionary<string, SqliteCommand> commands = [];
	bool changed, requestChanged;

	/// <exception cref="IOException">Another server works in this folder.</exception>
	/// <exception cref="DamagedStoreException">The file is broken or gone.</exception>
	/// <exception cref="InvalidDataException">The file comes from a newer server, or the disk is full.</exception>
	public Store(string folder, TimeProvider time)
	{
		Directory.CreateDirectory(folder);
		lockFile = LockFolder(folder);
		(this.folder, this.time, path) = (folder, time, PathIn(folder));
		connection = new(ConnectionString(path));
		try
		{
			var wasAhead = File.Exists(path) && EndedWithoutBackup(folder);
			if (!File.Exists(path))
			{
				// It was not the first start, and over a new file all players would begin anew.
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
			needsBackup = wasAhead;
		}
		catch (Exception e) when (e is SqliteException or DamagedStoreException or InvalidDataException)
		{
			Close();
			// Then the file is sound, and nobody should be told to delete it.
			if (e is SqliteException { SqliteErrorCode: Full })
				throw new InvalidDataException(ServerHost.DiskFull, e);
			var reason = $"Can't open {path}: {e.Message.TrimEnd('.')}.";
			if (e is not (DamagedStoreException or SqliteException { SqliteErrorCode: Corrupt or NotADatabase }))
				throw new InvalidDataException(reason, e);

			var copy = LatestBackup(folder);
			throw new DamagedStoreException($"{reason} {Advice(copy)}", e) { LatestBackup = copy == null ? null : TimeZoneInfo.ConvertTimeFromUtc(TimeOf(copy), time.LocalTimeZone) };
		}
	}

	static string PathIn(string folder) => Path.Combine(folder, "server.db");

	static string ConnectionString(string path, SqliteOpenMode mode = SqliteOpenMode.ReadWriteCreate) =>
		new SqliteConnectionStringBuilder { DataSource = path, Mode = mode, Pooling = false }.ToString();

	/// <summary>It takes its name only when it is whole, so a file without tables was never a new one.</summary>
	static void Create(string path)
	{
		var draft = path + ".new";
		// What is left of an older file would be written into this one.
		foreach (var old in new[] { draft, path + "-wal", path + "-shm" })
			File.Delete(old);
		using (SqliteConnection fresh = new(ConnectionString(draft)))
		{
			fresh.Open();
			using var command = fresh.CreateCommand();
			command.CommandText = $"BEGIN; {Migrations[0]} PRAGMA user_version = 1; COMMIT";
			command.ExecuteNonQuery();
		}
		File.Move(draft, path);
	}

	/// <summary>Nobody can play over a damaged file, and over an empty one all players would begin anew.</summary>
	static void CheckIntegrity(SqliteConnection connection)
	{
		using var command = connection.CreateCommand();
		command.CommandText = "PRAGMA quick_check(1)";
		if (command.ExecuteScalar() is not "ok" and var fault)
			throw new DamagedStoreException($"{fault}");
		command.CommandText = "SELECT count(*) FROM sqlite_schema";
		if (command.ExecuteScalar() is 0L)
			throw new DamagedStoreException("it is empty");

		// What is wrong inside a record SQLite does not see. Where few play that costs somebody more than the last hour; of thousands it is one.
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

	/// <summary>Two servers over one file would each believe what they remember.</summary>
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

	/// <summary>On a full disk the transaction ends by itself, and everything since the last Commit is lost.</summary>
	bool IsTransactionLost => changed && raw.sqlite3_get_autocommit(connection.Handle) != 0;

	/// <summary>Writes; the change counts from the next Commit on.</summary>
	/// <returns>Number of rows touched.</returns>
	/// <exception cref="IOException">An earlier change found no room; until the next Commit nothing can be kept.</exception>
	public int Change(string sql, params ReadOnlySpan<object?> values)
	{
		if (IsTransactionLost)
			throw DiskFullException;
		if (!changed)
			Execute("BEGIN IMMEDIATE");
		changed = true;
		if (!requestChanged)
			Execute("SAVEPOINT unit");
		requestChanged = true;
		return Command(sql, values).ExecuteNonQuery();
	}

	static IOException DiskFullException => new("The disk took nothing more.");

	/// <summary>Changes nothing, but needs the disk for it.</summary>
	public void TestWrite() => Change($"PRAGMA user_version = {Migrations.Length}");

	public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
	{
		List<T> rows = [];
		using var reader = Command(sql, values).ExecuteReader();
		while (reader.Read())
			rows.Add(read(reader));
		return rows;
	}

	public void KeepRequest()
	{
		if (requestChanged && !IsTransactionLost)
			Execute("RELEASE unit");
		requestChanged = false;
	}

	public void UndoRequest()
	{
		if (requestChanged && !IsTransactionLost)
		{
			Execute("ROLLBACK TO unit");
			Execute("RELEASE unit");
		}
		requestChanged = false;
	}

	/// <returns>False when there was nothing to write.</returns>
	/// <exception cref="IOException">The changes found no room.</exception>
	public bool Commit()
	{
		if (IsTransactionLost)
			throw DiskFullException;
		KeepRequest();
		if (!changed)
			return false;

		Execute("COMMIT");
		changed = false;
		needsBackup = true;
		return true;
	}

	/// <summary>Drops everything since the last Commit.</summary>
	public void Rollback()
	{
		if (changed && !IsTransactionLost)
			Execute("ROLLBACK");
		changed = requestChanged = false;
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
		// This brings everything into the file itself.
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
