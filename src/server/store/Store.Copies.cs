using System.Globalization;
using Base;
using Microsoft.Data.Sqlite;

namespace Server;

// A whole copy of each day. The file itself is none while the server runs: what is new lies beside it.
partial class Store
{
	const int MostCopies = 7;

	Task copying = Task.CompletedTask;

	string CopyFolder => Path.Combine(Path.GetDirectoryName(path)!, "copies");

	/// <summary>The oldest first.</summary>
	string[] Copies => Directory.Exists(CopyFolder) ? [.. Directory.GetFiles(CopyFolder, "*.db").Order(StringComparer.Ordinal)] : [];

	/// <summary>What to do when the file is lost. A copy beside the rest of the old file would be spoilt by it.</summary>
	string Advice => (Copies is [.., var last] ? $"Put a copy in its place, the last one is {last}" : "Put a copy in its place, or delete it to begin anew")
		+ (File.Exists(path + "-wal") ? ", and delete server.db-wal." : ".");

	/// <summary>Copies everything that is stored, unless this day has its copy. Nobody waits for it.</summary>
	public void Copy(DateOnly day)
	{
		var copy = Path.Combine(CopyFolder, day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture) + ".db");
		if (!File.Exists(copy) && copying.IsCompleted)
			copying = Task.Run(() => Write(copy));
	}

	void Write(string copy)
	{
		var draft = copy + ".new";
		try
		{
			SafeFile.MakePrivateFolder(CopyFolder);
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
			foreach (var old in Copies.SkipLast(MostCopies))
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
