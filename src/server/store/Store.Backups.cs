using System.Globalization;
using Base;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

// Whole copies: one after each hour in which something was stored, and one at the end. The file itself is none while the server runs:
// what is new lies beside it.
partial class Store
{
	/// <summary>So many are kept, and of each of so many days the last one.</summary>
	const int LatestKept = 3, DaysKept = 7;

	/// <summary>How long the end waits for its copy. Everybody may be waiting for the next start, which makes up for it.</summary>
	static readonly TimeSpan backupTimeout = TimeSpan.FromSeconds(5);

	Task backupTask = Task.CompletedTask;

	/// <summary>Something was stored that no copy has.</summary>
	volatile bool needsBackup;

	volatile bool abortBackup;

	static string BackupFolder(string folder) => Path.Combine(folder, "copies");

	/// <summary>The oldest first. They are numbered, as the clock may be put back; older ones are called by their day alone.</summary>
	static string[] Backups(string folder) =>
		Directory.Exists(BackupFolder(folder)) ? [.. Directory.GetFiles(BackupFolder(folder), "*.db").Order(StringComparer.Ordinal)] : [];

	static int NumberOf(string copy) =>
		int.TryParse(Path.GetFileName(copy).Split('_')[0].Replace("copy", "", StringComparison.Ordinal), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;

	/// <summary>When a copy was made, in UTC.</summary>
	static DateTime TimeOf(string copy) =>
		DateTime.TryParseExact(Path.GetFileNameWithoutExtension(copy).Split('_', 2)[^1], "yyyy-MM-dd_HHmm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
			? time : File.GetLastWriteTimeUtc(copy);

	/// <summary>The last one that can be used: what has damaged the file may have damaged copies too.</summary>
	static string? LatestBackup(string folder) => Array.FindLast(Backups(folder), IsIntact);

	static bool IsIntact(string copy)
	{
		try
		{
			using SqliteConnection reader = new(ConnectionString(copy, SqliteOpenMode.ReadOnly));
			reader.Open();
			CheckIntegrity(reader);
			return true;
		}
		catch (Exception e) when (e is SqliteException or DamagedStoreException)
		{
			return false;
		}
	}

	/// <summary>What to do when the file is lost. A copy beside the rest of the old file would be spoilt by it.</summary>
	string Advice(string? last) => (last != null ? $"Replace it with a backup. The latest one is {last}" : "Replace it with a backup, or delete it to start over")
		+ (File.Exists(path + "-wal") ? ". Also delete server.db-wal." : ".");

	/// <summary>Puts the last copy in the place of a damaged file, which stays beside it. Without a copy everybody begins anew.</summary>
	public static void RestoreBackup(string folder)
	{
		using var mine = LockFolder(folder);
		var (path, number) = (PathIn(folder), 1);
		string Aside() => Path.Combine(folder, $"server-damaged-{number}.db");
		while (File.Exists(Aside()))
			number++;
		// What is new in the damaged file lies beside it, and would spoil the copy.
		foreach (var part in new[] { "-wal", "-shm", "" })
			if (File.Exists(path + part))
				File.Move(path + part, Aside() + part, overwrite: true);

		if (LatestBackup(folder) is { } copy)
		{
			File.Copy(copy, path + ".new", overwrite: true);
			File.Move(path + ".new", path);
		}
		else
			Create(path);
		Log.Info($"The damaged database was moved to {Aside()}");
	}

	/// <summary>Whether the last server has ended without a copy, as when it was killed.</summary>
	static bool EndedWithoutBackup(string folder) => Backups(folder).LastOrDefault() is not { } last
		|| new[] { PathIn(folder), PathIn(folder) + "-wal" }.Any(part => File.GetLastWriteTimeUtc(part) > File.GetLastWriteTimeUtc(last));

	/// <summary>Copies everything that is stored, unless the last copy has it. Nobody waits for it.</summary>
	public void StartBackup()
	{
		if (!needsBackup)
			return;
		needsBackup = false;
		var now = time.GetUtcNow().UtcDateTime;
		// The last one may still be on its way.
		backupTask = backupTask.ContinueWith(_ => WriteBackup(now), TaskScheduler.Default);
	}

	void WriteBackup(DateTime now)
	{
		var draft = Path.Combine(BackupFolder(folder), "copy.new");
		try
		{
			SafeFile.MakePrivateFolder(BackupFolder(folder));
			// Also what an end in the middle of a copy has left.
			Array.ForEach(Directory.GetFiles(BackupFolder(folder), "*.new"), File.Delete);
			using (SqliteConnection reader = new(ConnectionString(path)))
			{
				reader.Open();
				raw.sqlite3_progress_handler(reader.Handle, 10000, _ => abortBackup ? 1 : 0, null);
				using var command = reader.CreateCommand();
				// Then no more than an hour is lost with what lies beside the file.
				command.CommandText = "PRAGMA wal_checkpoint";
				command.ExecuteNonQuery();
				if (FreeSpace < 2 * new FileInfo(path).Length)
					throw new IOException("the disk is almost full");
				// A copy of a damaged store would push out a good one.
				CheckIntegrity(reader);
				command.CommandText = "VACUUM INTO $1";
				command.Parameters.AddWithValue("$1", draft);
				command.ExecuteNonQuery();
			}
			var number = Backups(folder).Select(NumberOf).DefaultIfEmpty().Max() + 1;
			File.Move(draft, Path.Combine(BackupFolder(folder), string.Create(CultureInfo.InvariantCulture, $"copy{number:D6}_{now:yyyy-MM-dd_HHmm}.db")));
			DeleteOldBackups();
		}
		catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
		{
			Log.Error($"Can't back up the database: {e.Message}");
			needsBackup = true;
			DeleteDraft(draft);
		}
	}

	/// <summary>Bytes that are free. A copy that took the last ones would stop everybody's game.</summary>
	long FreeSpace
	{
		get
		{
			try
			{
				return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace;
			}
			catch (ArgumentException)
			{
				// On Windows another machine's folder does not tell.
				return long.MaxValue;
			}
		}
	}

	void DeleteOldBackups()
	{
		HashSet<DateTime> days = [];
		foreach (var (newer, copy) in Backups(folder).AsEnumerable().Reverse().Index())
			if (days.Add(TimeOf(copy).Date) ? days.Count > DaysKept : newer >= LatestKept)
				File.Delete(copy);
	}

	static void DeleteDraft(string draft)
	{
		try
		{
			File.Delete(draft);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			// The next copy tries it again.
		}
	}
}
