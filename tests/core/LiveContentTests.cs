using Common;
using Engine;
using ZT4.Client;

namespace Tests;

public class LiveContentTests
{
	[Fact]
	public void Saved_tuning_values_and_texts_hold_at_once_and_a_broken_file_is_named()
	{
		var folder = Directory.CreateTempSubdirectory("penalty-content-").FullName;
		foreach (var file in (string[])["GameConfigurations.lua", "DataDesign/MTF.csv", "Scenes/Start.xml"])
		{
			Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
			File.Copy(Path.Combine(ServerUnderTest.ContentFolder, file), Path.Combine(folder, file));
		}
		List<string> errors = [];
		void Note(string kind, string text) => errors.Add(text);
		GameProgram.Start(new(folder, Path.Combine(folder, "data"), new MemoryNetwork(), "", 1, 0) { WatchContent = true });
		Assert.Equal(50, GameConfigurations.Instance.GetMyConfig<int>("Stat_Power"));

		Save("GameConfigurations.lua", "p[\"Stat_Power\"]=50", "p[\"Stat_Power\"]=60");
		Until(() => GameConfigurations.Instance.GetMyConfig<int>("Stat_Power") == 60);
		Save("DataDesign/MTF.csv", ",OK,", ",Fine,");
		Until(() => TextManager.Instance["TXT_00116"] == "Fine");

		Log.Written += Note;
		Save("GameConfigurations.lua", "p[\"Stat_Power\"]=60", "p[\"Stat_Power\"]=");
		Until(() => errors.Exists(e => e.Contains("GameConfigurations:")));
		Assert.Equal(60, GameConfigurations.Instance.GetMyConfig<int>("Stat_Power"));
		Log.Written -= Note;
		GameProgram.Stop();
		Directory.Delete(folder, recursive: true);

		void Save(string file, string old, string now)
		{
			var text = File.ReadAllText(Path.Combine(folder, file));
			Assert.Contains(old, text);
			File.WriteAllText(Path.Combine(folder, file), text.Replace(old, now));
		}

		static void Until(Func<bool> holds)
		{
			for (var end = DateTime.UtcNow.AddSeconds(10); !holds(); Thread.Sleep(2))
			{
				Assert.True(DateTime.UtcNow < end);
				GameProgram.Frame(1 / 30f);
			}
		}
	}
}
