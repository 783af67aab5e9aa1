using System.Globalization;
using Base;
using Microsoft.Data.Sqlite;

namespace Server;

// A whole copy of each day. The file itself is none while the server runs: what is new lies beside it.
partial class Store
{
	const int MostCopies = 7;

	Task copying = Task.CompletedTask;

	static string CopyFolder(string folder) => Path.Combine(folder, "copies");

	/// <summary>The oldest first.</summary>
	static string[] Copies(string folder) =>
		Directory.Exists(CopyFolder(folder)) ? [.. Directory.GetFiles(CopyFolder(folder), "*.db").Order(StringComparer.Ordinal)] : [];

	/// <summary>The last one that can be used: what has damaged the file may have damaged copies too.</summary>
	static string? LastCopy(string folder) => Array.FindLast(Copies(folder), IsSound);

	static bool IsSound(string copy)
	{
		try
		{
			using SqliteConnection reader = new(Address(copy, SqliteOpenMode.ReadOnly));
			reader.Open();
			Check(reader);
			return true;
		}
		catch (Exception e) when (e is SqliteException or DamagedStoreException)
		{
			return false;
		}
	}

	/// <summary>What to do when the file is lost. A copy beside the rest of the old file would be spoilt by it.</summary>
	string Advice(string? last) => (last != null ? $"Put a copy in its place, the last one is {last}" : "Put a copy in its place, or delete it to begin anew")
		+ (File.Exists(path + "-wal") ? ", and delete server.db-wal." : ".");

	/// <summary>Puts the last copy in the place of a damaged file, which stays beside it. Without a copy everybody begins anew.</summary>
	public static void PutCopyBack(string folder)
	{
		using var mine = Claim(folder);
		var (path, number) = (PathIn(folder), 1);
		string Aside() => Path.Combine(folder, $"server-damaged-{number}.db");
		while (File.Exists(Aside()))
			number++;
		// What is new in the damaged file lies beside it, and would spoil the copy.
		foreach (var part in new[] { "-wal", "-shm", "" })
			if (File.Exists(path + part))
				File.Move(path + part, Aside() + part, overwrite: true);

		if (LastCopy(folder) is { } copy)
		{
			File.Copy(copy, path + ".new", overwrite: true);
			File.Move(path + ".new", path);
		}
		else
			Create(path);
		Log.Info($"The damaged store is now {Aside()}");
	}

	/// <summary>Copies everything that is stored, unless this day has its copy. Nobody waits for it.</summary>
	public void Copy(DateOnly day)
	{
		var copy = Path.Combine(CopyFolder(folder), day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture) + ".db");
		// The last one may still be on its way, as after a start shortly before midnight.
		copying = copying.ContinueWith(_ => Write(copy), TaskScheduler.Default);
	}

	void Write(string copy)
	{
		if (File.Exists(copy))
			return;
		var draft = copy + ".new";
		try
		{
			SafeFile.MakePrivateFolder(CopyFolder(folder));
			File.Delete(draft);
			using (SqliteConnection reader = new(Address(path)))
			{
				reader.Open();
				using var command = reader.CreateCommand();
				command.CommandText = "VACUUM INTO $1";
				command.Parameters.AddWithValue("$1", draft);
				command.ExecuteNonQuery();
			}
			File.Move(draft, copy);
			foreach (var old in Copies(folder).SkipLast(MostCopies))
				File.Delete(old);
		}
		catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
		{
			Log.Error($"No copy of the store was made: {e.Message}");
			Delete(draft);
		}
	}

	static void Delete(string draft)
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
