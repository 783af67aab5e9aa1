using System.Globalization;
using Base;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

// Backs up the player database after each hour with changes, and when the server stops. Never copy server.db while the server is running,
// because recent changes are in a separate file.
partial class Store
{
	/// <summary>How many of the latest backups are always kept.</summary>
	const int LatestKept = 3;

	/// <summary>For how many days the server keeps one backup per day, in addition to the latest backups.</summary>
	const int DaysKept = 7;

	/// <summary>
	/// How long a stopping server waits for its last database backup. If this is too short, the server makes the backup after its next
	/// start.
	/// </summary>
	static readonly TimeSpan backupTimeout = TimeSpan.FromSeconds(5);

	Task backupTask = Task.CompletedTask;

	/// <summary>Whether the database has changes that aren't in any backup.</summary>
	volatile bool needsBackup;

	volatile bool abortBackup;

	static string BackupFolder(string folder) => Path.Combine(folder, "copies");

	/// <summary>
	/// Returns the paths of all database backups, oldest first. Sorts by the number in the file names, not by time, because the system
	/// clock may have been set back.
	/// </summary>
	static string[] Backups(string folder) =>
		Directory.Exists(BackupFolder(folder)) ? [.. Directory.GetFiles(BackupFolder(folder), "*.db").Order(StringComparer.Ordinal)] : [];

	static int BackupNumber(string backup)
	{
		var digits = Path.GetFileName(backup).Split('_')[0].Replace("copy", "", StringComparison.Ordinal);
		return int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
	}

	/// <summary>Returns when a backup was made, in UTC.</summary>
	static DateTime BackupTime(string backup)
	{
		var text = Path.GetFileNameWithoutExtension(backup).Split('_', 2)[^1];
		return DateTime.TryParseExact(text, "yyyy-MM-dd_HHmm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
			? time : File.GetLastWriteTimeUtc(backup);
	}

	/// <summary>Returns the latest undamaged database backup, or null.</summary>
	static string? LatestBackup(string folder) => Array.FindLast(Backups(folder), IsIntact);

	static bool IsIntact(string backup)
	{
		try
		{
			using SqliteConnection database = new(ConnectionString(backup, SqliteOpenMode.ReadOnly));
			database.Open();
			CheckIntegrity(database);
			return true;
		}
		catch (Exception e) when (e is SqliteException or DamagedStoreException)
		{
			return false;
		}
	}

	/// <summary>Explains how to replace a damaged database with a backup.</summary>
	string RecoveryAdvice(string? last) => "Replace it with a backup"
		+ (last != null ? $". The latest one is {last}" : ", or delete it to start over")
		+ (File.Exists(path + "-wal") ? ". Also delete server.db-wal." : ".");

	/// <summary>Replaces a damaged database with the latest intact backup, or with an empty database if there is none.</summary>
	public static void RestoreBackup(string folder)
	{
		using var folderLock = LockFolder(folder);
		var (path, number) = (PathIn(folder), 1);
		string DamagedPath() => Path.Combine(folder, $"server-damaged-{number}.db");
		while (File.Exists(DamagedPath()))
			number++;
		// Move the write-ahead log of the damaged database as well. Otherwise, SQLite would apply it to the restored backup.
		foreach (var suffix in new[] { "-wal", "-shm", "" })
			if (File.Exists(path + suffix))
				File.Move(path + suffix, DamagedPath() + suffix, overwrite: true);

		if (LatestBackup(folder) is { } backup)
		{
			File.Copy(backup, path + ".new", overwrite: true);
			File.Move(path + ".new", path);
		}
		else
			Create(path);
		Log.Info($"The damaged database was moved to {DamagedPath()}");
	}

	/// <summary>Whether the server stopped without a final database backup last time, for example because it was killed.</summary>
	static bool EndedWithoutBackup(string folder) => Backups(folder).LastOrDefault() is not { } last
		|| new[] { PathIn(folder), PathIn(folder) + "-wal" }.Any(part => File.GetLastWriteTimeUtc(part) > File.GetLastWriteTimeUtc(last));

	/// <summary>Starts a backup in the background if the database has changed since the last one.</summary>
	public void StartBackup()
	{
		if (!needsBackup)
			return;
		needsBackup = false;
		var now = time.GetUtcNow().UtcDateTime;
		// The previous backup may still be in progress.
		backupTask = backupTask.ContinueWith(_ => WriteBackup(now), TaskScheduler.Default);
	}

	void WriteBackup(DateTime now)
	{
		var temporaryPath = Path.Combine(BackupFolder(folder), "copy.new");
		try
		{
			SafeFile.MakePrivateFolder(BackupFolder(folder));
			// Delete unfinished backups of a server that was killed.
			Array.ForEach(Directory.GetFiles(BackupFolder(folder), "*.new"), File.Delete);
			using (SqliteConnection database = new(ConnectionString(path)))
			{
				database.Open();
				raw.sqlite3_progress_handler(database.Handle, 10000, _ => abortBackup ? 1 : 0, null);
				using var command = database.CreateCommand();
				// Move recent changes from the write-ahead log to the main file, in case the log is lost.
				command.CommandText = "PRAGMA wal_checkpoint";
				command.ExecuteNonQuery();
				if (FreeSpace < 2 * new FileInfo(path).Length)
					throw new IOException("the disk is almost full");
				// Check the database first, so that a damaged copy never replaces a good backup.
				CheckIntegrity(database);
				command.CommandText = "VACUUM INTO $1";
				command.Parameters.AddWithValue("$1", temporaryPath);
				command.ExecuteNonQuery();
			}
			var number = Backups(folder).Select(BackupNumber).DefaultIfEmpty().Max() + 1;
			File.Move(temporaryPath, Path.Combine(BackupFolder(folder),
				string.Create(CultureInfo.InvariantCulture, $"copy{number:D6}_{now:yyyy-MM-dd_HHmm}.db")));
			DeleteOldBackups();
		}
		catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
		{
			Log.Error($"Can't back up the database: {e.Message}");
			needsBackup = true;
			DeleteTemporaryFile(temporaryPath);
		}
	}

	/// <summary>The free disk space for backups, in bytes.</summary>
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
				// On Windows, the free space of network folders is unknown.
				return long.MaxValue;
			}
		}
	}

	void DeleteOldBackups()
	{
		HashSet<DateTime> days = [];
		foreach (var (newerCount, backup) in Backups(folder).AsEnumerable().Reverse().Index())
			if (days.Add(BackupTime(backup).Date) ? days.Count > DaysKept : newerCount >= LatestKept)
				File.Delete(backup);
	}

	static void DeleteTemporaryFile(string temporaryPath)
	{
		try
		{
			File.Delete(temporaryPath);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			// The next backup deletes the unfinished one.
		}
	}
}
