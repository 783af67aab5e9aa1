/*
 * Turns events and player properties into single lines of text and sends them in batches. Track
 * and SetPlayerProperty go through AddLine, which queues the line and starts a timer unless one is
 * pending. SendBatch then empties the queue, in several requests if needed.
 */
using System.Text;

namespace ZT4.Client;

/// <summary>Sends analytics events every few seconds to the sandbox, which simulates external services for tests.</summary>
sealed class SandboxAnalytics : IAnalytics
{
	const float SendInterval = 5;

	/// <summary>The maximum size of the URL-encoded events in a request, in bytes. The server accepts requests of up to 8 KB.</summary>
	const int MaxBatchSize = 6000;

	readonly Queue<string> lines = [];
	bool isScheduled;

	public void Start(bool consent, Action<string> gotIdentifier)
	{
		SandboxClient.Request("analytics", "start", null, ("consent", consent.ToString()));
		if (consent)
			gotIdentifier(SandboxCustomer.Id);
	}

	public void Track(AnalyticsChannel channel, string name, IReadOnlyDictionary<string, object?> values) =>
		AddLine($"{channel.ToString().ToLowerInvariant()}: {name} {string.Join(' ', values.Select(static v => $"{v.Key}={v.Value}"))}");

	public void SetPlayerProperty(string key, string value) => AddLine($"player: {key}={value}");

	public void FetchSettings(Action<Dictionary<string, object>?> done) =>
		SandboxClient.Request("analytics", "settings",
			response => done(response is { ValueKind: System.Text.Json.JsonValueKind.Object } settings ? VC_Load.ToDictionary(settings) : null));

	void AddLine(string line)
	{
		var plain = line.ReplaceLineEndings(" ").TrimEnd();
		// Measures the encoded text, because escaping makes many characters longer. A line of 7000
		// plain letters is cut to 3500.
		while (Uri.EscapeDataString(plain).Length > MaxBatchSize)
			plain = plain[..(plain.Length / 2)];
		lines.Enqueue(plain);
		if (isScheduled)
			return;
		isScheduled = true;
		Timer.Register(SendInterval, SendBatch);
	}

	void SendBatch()
	{
		isScheduled = false;
		while (lines.Count > 0)
		{
			StringBuilder batch = new();
			// The line break takes three bytes once encoded, hence the + 3: a line of exactly 6000
			// bytes still fits. If it didn't, it would never leave the queue and the outer loop
			// wouldn't end.
			for (var length = 0;
				lines.TryPeek(out var line) && (length += Uri.EscapeDataString(line + "\n").Length) <= MaxBatchSize + 3;
				lines.Dequeue())
				batch.Append(line).Append('\n');
			SandboxClient.Request("analytics", "count", null, ("lines", batch.ToString()));
		}
	}
}
