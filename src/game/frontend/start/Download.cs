/*
 * Fetches one file with a plain GET request over a pipe that the constructor connects. Each Poll
 * call sends the request once the pipe is open, collects the bytes that have arrived and tries to
 * parse them. The download ends when either Body or Fault is set, and later calls change neither.
 * The owner must dispose it to release the pipe.
 */
using System.Globalization;
using System.Text;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Downloads a file over HTTP without blocking the game. Call <see cref="Poll"/> in every frame until it returns true.</summary>
public sealed class Download : IDisposable
{
	const int MaxSize = 256 << 20;

	readonly IPipe pipe;
	readonly MemoryStream received = new();
	readonly byte[] buffer = new byte[16384];
	readonly float deadline;
	readonly string request;
	bool isRequestSent;

	/// <param name="seconds">The timeout for the whole download, in seconds</param>
	public Download(string address, float seconds = 10)
	{
		var uri = new Uri(address);
		deadline = Clock.RealNow + seconds;
		request = $"GET {uri.PathAndQuery} HTTP/1.0\r\nHost: {uri.Authority}\r\n\r\n";
		pipe = GameProgram.Options.Network.Connect(uri.Host, uri.Port);
	}

	public string? Fault { get; private set; }

	/// <summary>Whether the server has responded, even if the response was an error.</summary>
	public bool HasResponse => received.Length > 0;

	public byte[]? Body { get; private set; }

	public string Text => Encoding.UTF8.GetString(Body ?? []);

	/// <summary>Continues the download, and returns whether it has ended.</summary>
	public bool Poll()
	{
		if (Body != null || Fault != null)
			return true;

		if (!isRequestSent && pipe.State == PipeState.Open)
		{
			pipe.Write(Encoding.ASCII.GetBytes(request));
			isRequestSent = true;
		}
		while (pipe.Read(buffer) is var count and > 0 && received.Length < MaxSize)
			received.Write(buffer, 0, count);
		// Parse before checking for a closed pipe, because a complete response counts as a success
		// even if the server has already hung up.
		ParseResponse();
		if (Body == null && Fault == null)
			if (pipe.State == PipeState.Closed)
				Fault = pipe.Fault ?? "the server closed the connection";
			else if (Clock.RealNow > deadline)
				Fault = "the server didn't respond";
		return Body != null || Fault != null;
	}

	void ParseResponse()
	{
		// The stream's buffer can be longer than its content, so only the written part is used.
		var bytes = received.GetBuffer().AsSpan(0, (int)received.Length);
		var headerEnd = bytes.IndexOf("\r\n\r\n"u8);
		if (headerEnd < 0)
			return;

		var headerLines = Encoding.Latin1.GetString(bytes[..headerEnd]).Split("\r\n");
		// The second word of the status line must be 200. Otherwise the whole line, such as
		// "HTTP/1.0 404 Not Found", becomes the fault.
		if (headerLines[0].Split(' ') is not [_, "200", ..])
		{
			Fault = headerLines[0];
			return;
		}
		const NumberStyles Digits = NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite;
		var lengthHeader = headerLines.Select(l => l.Split(':', 2))
			.FirstOrDefault(l => l[0].Equals("Content-Length", StringComparison.OrdinalIgnoreCase));
		// A missing or unreadable length becomes -1. Signs aren't accepted, so a negative value
		// ends up as -1 too.
		var length = lengthHeader is [_, var value] && int.TryParse(value, Digits, CultureInfo.InvariantCulture, out var number) ? number : -1;
		var body = bytes[(headerEnd + 4)..];
		// With a known length, the body is complete once that many bytes are there, and extra
		// bytes are cut off: a length of 5 with 7 bytes received gives the first 5. Without one,
		// only the closing of the connection marks the end.
		if (length > MaxSize)
			Fault = "the file is too large";
		else if (length >= 0 ? body.Length >= length : pipe.State == PipeState.Closed)
			Body = body[..(length < 0 ? body.Length : length)].ToArray();
	}

	public void Dispose() => pipe.Dispose();
}
