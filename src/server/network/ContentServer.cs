using System.Globalization;
using System.Text;
using System.Text.Json;
using Base;

namespace Server;

/// <summary>An HTTP server for the files that the client downloads before it connects to the game server.</summary>
sealed class ContentServer(ServerOptions options, INetwork network, int loginPort, Settings settings, Partners partners,
	Sandbox? sandbox, TimeProvider time, Action wakeUp)
	: RequestServer<ContentServer.Request>(network, options.Host, options.ContentPort, maxClients: 500, time, wakeUp)
{
	readonly byte[] chunk = new byte[1 << 16];
	readonly string downloads = Path.GetFullPath(Path.Combine(options.DataFolder, "downloads"));

	/// <summary>Answers the client's next request, or sends the next part of a large file.</summary>
	protected override NextStep Serve(IPipe pipe, Request request)
	{
		request.Read(pipe);
		if (pipe.UnsentBytes > 0)
			// Close the connection if a client keeps sending requests without reading the responses.
			return request.IsTooLong ? NextStep.Close : NextStep.Wait;
		if (request.Body != null)
			SendChunk(pipe, request);
		else if (request.IsLast)
			return NextStep.Close;
		else if (request.TakeHeader() is { } text)
			Answer(pipe, request, text);
		else
			return request.IsTooLong ? NextStep.Close : NextStep.Wait;
		return NextStep.Continue;
	}

	void Answer(IPipe pipe, Request request, string text)
	{
		var line = text.Split('\r', 2)[0].Split(' ');
		var (status, type, body) = line is ["GET" or "HEAD", var path, _]
			? FindContent(path, pipe)
			: ("400 Bad Request", "text/plain", Stream.Null);
		if (body == null)
		{
			request.IsLast = true;
			return;
		}
		request.IsLast = !KeepsAlive(line[^1], text);
		var connection = request.IsLast ? "Connection: close\r\n" : "";
		var header = string.Create(CultureInfo.InvariantCulture,
			$"HTTP/1.1 {status}\r\nContent-Type: {type}\r\nContent-Length: {body.Length}\r\nCache-Control: no-cache\r\n{connection}\r\n");
		pipe.Write(Encoding.ASCII.GetBytes(header));
		request.Body = body;
		if (line[0] == "HEAD" || body.Length == 0)
			request.EndAnswer();
		else
			SendChunk(pipe, request);
	}

	/// <summary>Whether the client wants to keep the connection open after the HTTP response.</summary>
	static bool KeepsAlive(string version, string request)
	{
		const string Name = "Connection:";
		var option = request.Split("\r\n").FirstOrDefault(static l => l.StartsWith(Name, StringComparison.OrdinalIgnoreCase))?[Name.Length..] ?? "";
		return version == "HTTP/1.0"
			? option.Contains("keep-alive", StringComparison.OrdinalIgnoreCase)
			: !option.Contains("close", StringComparison.OrdinalIgnoreCase);
	}

	void SendChunk(IPipe pipe, Request request)
	{
		var count = request.Body!.Read(chunk);
		if (count == 0)
			throw new IOException("the file has been truncated");

		pipe.Write(chunk.AsSpan(0, count));
		if (request.Body.Position >= request.Body.Length)
			request.EndAnswer();
	}

	/// <returns>
	/// The status, content type and body of the HTTP response. If the body is null, the connection should be closed without a response
	/// </returns>
	(string Status, string Type, Stream? Body) FindContent(string address, IPipe client)
	{
		if (address.StartsWith(Sandbox.BasePath, StringComparison.Ordinal))
			return sandbox?.Answer(address[Sandbox.BasePath.Length..], client.Peer) is { } reply
				? ("200 OK", reply.Type, reply.Body is { } bytes ? new MemoryStream(bytes) : null)
				: ("404 Not Found", "text/plain", Stream.Null);

		var path = Uri.UnescapeDataString(address.Split('?')[0]).TrimStart('/');
		if (path == "config/config.json")
			return ("200 OK", "application/json", new MemoryStream(Configuration()));
		if (path.EndsWith(".json") && Path.GetFileName(path).StartsWith("v_"))
			return ("200 OK", "application/json", new MemoryStream(Version(client.Local)));
		if (path is "assetbundles/" or "assetbundles/manifest")
			return ("200 OK", "text/plain", new MemoryStream(Manifest()));

		if (path is "images/ios.png" or "images/android.png" && !File.Exists(Path.Combine(downloads, path)))
			return ("200 OK", "image/png", File.OpenRead(Path.Combine(options.ContentFolder, "server", path)));

		var file = Path.GetFullPath(Path.Combine(downloads, path));
		return file.StartsWith(downloads + Path.DirectorySeparatorChar) && File.Exists(file)
			? ("200 OK", "application/octet-stream", new FileStream(file, FileMode.Open, FileAccess.Read,
				FileShare.ReadWrite | FileShare.Delete, bufferSize: 0))
			: ("404 Not Found", "text/plain", Stream.Null);
	}

	/// <summary>Returns the version file, which tells the client the address of the login server.</summary>
	byte[] Version(string host) => JsonSerializer.SerializeToUtf8Bytes(new Dictionary<string, object>
	{
		["server"] = new Dictionary<string, object>
		{
			["url"] = host,
			["port"] = loginPort,
			["status"] = "open",
			["notice"] = "",
		},
		["DownloadUrl"] = "",
		["CurrentVersion"] = 0,
		["MinVersion"] = 0,
		["force_update"] = 0,
	});

	byte[] Configuration()
	{
		const string Section = "configuration file";
		return JsonSerializer.SerializeToUtf8Bytes(new Dictionary<string, object>
		{
			["enable_chat_channel"] = settings.Flag(Section, "enable_chat_channel"),
			["chat_channel"] = ReadChatChannels(settings.Text(Section, "chat_channel")),
			["enable_winning_streak"] = settings.Flag(Section, "enable_winning_streak"),
			["unlock_pve_fans"] = settings.Int(Section, "unlock_pve_fans"),
			["sandbox"] = options.Sandbox,
			["debug"] = options.Debug,
			["partners"] = partners.All,
			["interstitial_ads"] = new Dictionary<string, object> { ["enable"] = settings.Flag(Section, "interstitial_ads.enable") },
		});
	}

	/// <summary>Reads which countries share a chat channel, for example "BR PT|FR BE" for two channels.</summary>
	static Dictionary<string, int> ReadChatChannels(string groups)
	{
		Dictionary<string, int> channels = [];
		foreach (var (channel, countries) in groups.Split('|').Index())
			foreach (var country in countries.Split(' ', StringSplitOptions.RemoveEmptyEntries))
				channels[country] = channel + 1;
		return channels;
	}

	byte[] Manifest()
	{
		var folder = Path.Combine(downloads, "assetbundles");
		var names = Directory.Exists(folder) ? Directory.GetFiles(folder).Select(f => Path.GetFileName(f) + "\n") : [];
		return Encoding.UTF8.GetBytes(string.Concat(names.Order(StringComparer.Ordinal)));
	}

	/// <summary>The unfinished HTTP request of one client, and the unsent part of the previous response.</summary>
	public sealed class Request : IDisposable
	{
		readonly byte[] received = new byte[8192];
		int length;

		public Stream? Body { get; set; }

		/// <summary>Whether the connection closes after this response.</summary>
		public bool IsLast { get; set; }

		public void EndAnswer()
		{
			Body?.Dispose();
			Body = null;
		}

		public void Dispose() => EndAnswer();

		public bool IsTooLong => length == received.Length;

		public void Read(IPipe pipe) => length += pipe.Read(received.AsSpan(length));

		/// <summary>Returns the header of the next complete HTTP request, or null.</summary>
		public string? TakeHeader()
		{
			var end = received.AsSpan(0, length).IndexOf("\r\n\r\n"u8);
			if (end < 0)
				return null;

			var request = Encoding.Latin1.GetString(received, 0, end);
			received.AsSpan(end + 4, length - end - 4).CopyTo(received);
			length -= end + 4;
			return request;
		}
	}
}
