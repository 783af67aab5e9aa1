using Base;

namespace Server;

/// <summary>Hears what players do, and has settings from afar: a file that people edit by hand.</summary>
sealed class SandboxAnalytics : SandboxPartner
{
	/// <summary>Full pages for newcomers too, or nobody would see one.</summary>
	const string FirstSettings = """
		{
			"interstitial_ads": { "enable": true, "fans_limit": 0 },
			"enable_winning_streak": true
		}
		""";

	readonly string file;

	public SandboxAnalytics(string folder) : base("counting")
	{
		file = Path.Combine(folder, "settings.json");
		if (!File.Exists(file))
			SafeFile.Write(file, FirstSettings);
	}

	/// <summary>As it stands in the file.</summary>
	public string Settings => File.Exists(file) ? File.ReadAllText(file) : "";

	/// <summary>Counts come many at a time, one a line.</summary>
	public override IEnumerable<string> Describe(string deed, SandboxQuery words) =>
		deed == "count" ? words["lines"].Split('\n', StringSplitOptions.RemoveEmptyEntries) : base.Describe(deed, words);

	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed switch
	{
		"start" or "count" => SandboxReply.Json(new { }),
		"settings" => TakeAnswer() switch
		{
			SandboxAnswer.Right or SandboxAnswer.Twice => SandboxReply.Text(Settings),
			SandboxAnswer.Forged => SandboxReply.Text("""{"interstitial_ads":"junk","enable_winning_streak":7}"""),
			SandboxAnswer.Refused => SandboxReply.Json(new { refused = true }),
			_ => SandboxReply.NoAnswer,
		},
		_ => null,
	};
}
