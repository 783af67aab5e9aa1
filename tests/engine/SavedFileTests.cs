/*
 * Checks that saved settings survive damaged, locked or leftover files, and that the log stays
 * limited in size and tolerates an unusable folder. The constructor saves three entries to a fresh
 * temporary folder before each test. Tests then spoil the files, often with Damage, and call
 * SavedSettings.Open again to see what is recovered. SavedSettings and Log.File are static, so
 * each test has to start from its own folder and Dispose detaches the log.
 */
using System.Runtime.Versioning;
using Base;
using Engine;

namespace Tests;

public sealed class SavedFileTests : WorldUnderTest, IDisposable
{
	const string SecretKey = "5ec2e7", SettingsFile = "settings.json", BackupFile = "settings.spare.json";

	readonly string folder = Directory.CreateTempSubdirectory("penalty-stored-").FullName;

	public SavedFileTests()
	{
		SavedSettings.Open(folder);
		SavedSettings.Set("before", -7);
		SavedSettings.Set("key", SecretKey);
		SavedSettings.Set("after", "Zoë \"北京\"");
		SavedSettings.Save();
	}

	string PathOf(string name) => Path.Combine(folder, name);

	/// <summary>
	/// Rewrites a file in a damaged form, or leaves it deleted for "gone"; "empty" falls through to
	/// the last case. For "no text", each digit 5 becomes the byte 0xff, which is invalid in UTF-8
	/// and hits at least the value of SecretKey.
	/// </summary>
	void Damage(string name, string damage)
	{
		var intactContent = File.ReadAllBytes(PathOf(name));
		File.Delete(PathOf(name));
		if (damage != "gone")
			File.WriteAllBytes(PathOf(name), damage switch
			{
				"zeros" => new byte[intactContent.Length],
				"cut" => intactContent[..^6],
				"head lost" => [0, 0, 0, 0, .. intactContent[4..]],
				"no text" => [.. intactContent.Select(b => b == '5' ? (byte)0xff : b)],
				"other kind" => "null"u8.ToArray(),
				_ => [],
			});
	}

	[Theory]
	[InlineData("gone")]
	[InlineData("empty")]
	[InlineData("zeros")]
	[InlineData("cut")]
	[InlineData("no text")]
	[InlineData("other kind")]
	public void A_damaged_settings_file_is_restored_from_its_backup_copy(string damage)
	{
		// The third round only passes if the backup damaged in the second was replaced by an
		// intact one.
		foreach (var file in (string[])[SettingsFile, BackupFile, SettingsFile])
		{
			Damage(file, damage);
			SavedSettings.Open(folder);
			Assert.Equal((-7, SecretKey, "Zoë \"北京\""),
				(SavedSettings.GetInt("before"), SavedSettings.GetText("key"), SavedSettings.GetText("after")));
			SavedSettings.Save();
		}
		Assert.DoesNotContain(Errors, line => line.Contains(SecretKey));
	}

	/// <summary>
	/// In the first case the key stands before the cut; in the second only the backup still has it,
	/// behind its lost first bytes; in the third nothing is left.
	/// </summary>
	[Theory]
	[InlineData("cut", "zeros", SecretKey)]
	[InlineData("no text", "head lost", SecretKey)]
	[InlineData("empty", "zeros", "")]
	public void Intact_entries_are_recovered_if_both_settings_files_are_damaged(
		string settingsDamage, string backupDamage, string recoveredKey)
	{
		Damage(SettingsFile, settingsDamage);
		Damage(BackupFile, backupDamage);
		// Read before Open, because the damaged file must be kept byte for byte under the name
		// ending in ".broken".
		var damagedContent = File.ReadAllBytes(PathOf(SettingsFile));
		SavedSettings.Open(folder);
		SavedSettings.Save();
		Assert.Equal(recoveredKey, SavedSettings.GetText("key"));
		Assert.Equal(damagedContent, File.ReadAllBytes(PathOf(SettingsFile + ".broken")));
		Assert.Contains(Errors, line => line.Contains("All settings files are damaged"));
		Assert.DoesNotContain(Errors, line => line.Contains(SecretKey));
	}

	[Fact]
	public void Unreadable_settings_are_not_overwritten()
	{
		using (File.Open(PathOf(SettingsFile), FileMode.Open, FileAccess.Read, FileShare.None))
		using (File.Open(PathOf(BackupFile), FileMode.Open, FileAccess.Read, FileShare.None))
			Assert.Throws<IOException>(() => SavedSettings.Open(folder));
		// After the failed Open, the settings in memory do not reflect the files, so saving them
		// now would erase the stored entries.
		SavedSettings.Set("other", 1);
		SavedSettings.Save();
		SavedSettings.Open(folder);
		Assert.Equal(SecretKey, SavedSettings.GetText("key"));
	}

	[Fact]
	public void A_temporary_settings_file_left_by_a_crash_is_ignored_and_removed()
	{
		File.WriteAllText(PathOf(".settings.json.new"), "{\"key\":\"5e");
		SavedSettings.Open(folder);
		Assert.Equal(SecretKey, SavedSettings.GetText("key"));
		SavedSettings.Set("before", 1);
		SavedSettings.Save();
		Assert.Equal([SettingsFile, BackupFile], Directory.GetFiles(folder).Select(Path.GetFileName).Order());
	}

	[Fact]
	public void Saving_the_settings_is_retried_after_an_error()
	{
		// A folder with the name of the temporary file makes every attempt to save fail.
		var obstacle = Directory.CreateDirectory(PathOf(".settings.json.new"));
		SavedSettings.Set("before", 1);
		WaitForSave();
		Assert.Single(Errors);
		// The failed save must leave the previous file untouched.
		Assert.Contains("-7", File.ReadAllText(PathOf(SettingsFile)));
		obstacle.Delete();
		WaitForSave();
		SavedSettings.Open(folder);
		Assert.Equal(1, SavedSettings.GetInt("before"));

		static void WaitForSave()
		{
			for (var i = 0; i < 1000; i++, RunFrames())
				SavedSettings.SaveWhenDue();
		}
	}

	[Fact]
	[UnsupportedOSPlatform("windows")]
	public void Other_users_of_the_computer_cannot_read_the_settings_file()
	{
		const UnixFileMode OtherUsers = (UnixFileMode)0b000_111_111;
		// Grants access to group and others first, so that the test shows Open taking it away.
		File.SetUnixFileMode(folder, File.GetUnixFileMode(folder) | OtherUsers);
		SavedSettings.Open(folder);
		Assert.All([folder, PathOf(SettingsFile), PathOf(BackupFile)],
			path => Assert.Equal(UnixFileMode.None, File.GetUnixFileMode(path) & OtherUsers));
	}

	[Fact]
	public void Old_log_lines_are_removed_to_limit_the_size_of_the_log()
	{
		Log.File = new(PathOf("log"));
		// Writes about 5 MB. The lower bound below fails if too much of the log is dropped, the
		// upper one if too little is.
		for (var i = 0; i < 500; i++)
			Log.Info($"{new string('x', 10_000)} {i}");
		Assert.EndsWith(" 499", File.ReadLines(PathOf("log/game.log")).Last());
		Assert.InRange(new DirectoryInfo(PathOf("log")).GetFiles().Sum(file => file.Length), LogFile.MaxSize, LogFile.MaxSize * 2.1);
	}

	[Fact]
	public void Logging_continues_if_the_log_folder_is_not_writable()
	{
		// This path lies below a regular file, so the folder cannot be created.
		Log.File = new(PathOf(SettingsFile + "/log"));
		Log.Error("one");
		Log.Error("two");
		Assert.Equal(["one", "two"], Errors);
	}

	void IDisposable.Dispose()
	{
		Log.File = null;
		// Calls the inherited method: an explicit interface implementation cannot be reached by
		// its simple name, so this does not recurse.
		Dispose();
		Directory.Delete(folder, recursive: true);
	}
}
