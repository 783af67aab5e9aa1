/*
 * Collects counted events and player details as lines of text and passes them on in groups. Count
 * and Describe both use Note, which queues a line and sets the timer if none is pending. When it
 * fires, Tell sends everything queued, split by encoded size.
 */
using System.Text;

namespace ZT4.Client;

/// <summary>Gathers what is counted and tells the sandbox every few seconds.</summary>
sealed class SandboxAnalytics : ICounting
{
	const float Pause = 5;

	/// <summary>Bytes of a call once they are encoded; the server reads no more than 8 KB at a time.</summary>
	const int MostAtOnce = 6000;

	readonly Queue<string> lines = [];
	bool waits;

	public void Start(bool consent, Action<string> gotIdentifier)
	{
		SandboxLine.Ask("counting", "start", null, ("consent", consent.ToString()));
		if (consent)
			gotIdentifier(SandboxBuyer.Number);
	}

	public void Count(CountChannel channel, string name, IReadOnlyDictionary<string, object?> values) =>
		Note($"{channel.ToString().ToLowerInvariant()}: {name} {string.Join(' ', values.Select(static v => $"{v.Key}={v.Value}"))}");

	public void Describe(string key, string value) => Note($"player: {key}={value}");

	public void FetchSettings(Action<Dictionary<string, object>?> done) =>
		SandboxLine.Ask("counting", "settings", told => done(told is { ValueKind: System.Text.Json.JsonValueKind.Object } settings ? VC_Load.Map(settings) : null));

	void Note(string line)
	{
		var plain = line.ReplaceLineEndings(" ").TrimEnd();
		// Halves the line until its encoded form fits, so the end of a long line is lost. Tell
		// relies on this limit.
		while (Uri.EscapeDataString(plain).Length > MostAtOnce)
			plain = plain[..(plain.Length / 2)];
		lines.Enqueue(plain);
		if (waits)
			return;
		waits = true;
		Timer.Register(Pause, Tell);
	}

	void Tell()
	{
		// Cleared before sending, so that the next Note sets a new timer.
		waits = false;
		while (lines.Count > 0)
		{
			StringBuilder batch = new();
			// A line is removed only after it was added to the batch; one that no longer fits
			// stays first for the next call.
			for (var length = 0; lines.TryPeek(out var line) && (length += Uri.EscapeDataString(line + "\n").Length) <= MostAtOnce + 3; lines.Dequeue())
				batch.Append(line).Append('\n');
			SandboxLine.Ask("counting", "count", null, ("lines", batch.ToString()));
		}
	}
}
