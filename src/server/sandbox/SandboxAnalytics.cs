using Base;

namespace Server;

/// <summary>Simulates an analytics service, which also provides remote settings for the client.</summary>
sealed class SandboxAnalytics : SandboxPartner
{
	/// <summary>
	/// The remote settings of a new test server. Normally, full-screen ads only appear once a player has enough fans. Here, they appear
	/// from the start, so that developers can test them immediately.
	/// </summary>
	const string FirstSettings = """
		{
			"interstitial_ads": { "enable": true, "fans_limit": 0 },
			"enable_winning_streak": true
		}
		""";

	readonly string file;

	public SandboxAnalytics(string folder) : base("analytics")
	{
		file = Path.Combine(folder, "settings.json");
		if (!File.Exists(file))
			SafeFile.Write(file, FirstSettings);
	}

	/// <summary>The remote settings, exactly as in the file.</summary>
	public string Settings => File.Exists(file) ? File.ReadAllText(file) : "";

	/// <summary>Returns one log line for each analytics event in a request.</summary>
	public override IEnumerable<string> Describe(string action, SandboxQuery query) =>
		action == "count" ? query["lines"].Split('\n', StringSplitOptions.RemoveEmptyEntries) : base.Describe(action, query);

	public override SandboxReply? Handle(string action, SandboxQuery query) => action switch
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
