/*
 * Answers HTTP requests on links that the base class accepts and drops. Serve adds the arrived
 * bytes to the caller's Request, takes out each complete request in turn, and has Find choose
 * status, type and body. Unfinished bytes stay in the Request until the next call, so a request
 * may come in pieces. Answers are built anew each time, so changed files show at once.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using Base;

namespace Server;

/// <summary>
/// A small HTTP server for what the game fetches before it connects: the version file
/// (/android/live/v_TAG.json), the configuration (/config/config.json), and the folder "downloads"
/// in the data folder. /assetbundles/manifest lists that folder's bundles, one name a line.
/// </summary>
sealed class ContentServer(ServerOptions options, INetwork network, int loginPort, Settings settings)
	: CallerServer<ContentServer.Request>(network, options.Host, options.ContentPort, mostCallers: 500)
{
	readonly string downloads = Path.GetFullPath(Path.Combine(options.DataFolder, "downloads"));

	protected override bool Serve(IPipe pipe, Request request)
	{
		request.Read(pipe);
		while (request.Take() is { } text)
		{
			// "GET /a HTTP/1.1" splits into three parts; a first line of any other shape gets
			// status 400.
			var line = text.Split('\r', 2)[0].Split(' ');
			var (status, type, body) = line is ["GET" or "HEAD", var path, _] ? Find(path, pipe.Local) : ("400 Bad Request", "text/plain", []);
			// The link stays open between answers, so the caller needs Content-Length to find
			// where the body ends.
			var head = string.Create(CultureInfo.InvariantCulture,
				$"HTTP/1.1 {status}\r\nContent-Type: {type}\r\nContent-Length: {body.Length}\r\nCache-Control: no-cache\r\n\r\n");
			pipe.Write(Encoding.ASCII.GetBytes(head));
			if (line[0] != "HEAD")
				pipe.Write(body);
		}
		return !request.IsTooLong;
	}

	(string Status, string Type, byte[] Body) Find(string address, string host)
	{
		// The query goes before unescaping, so an escaped question mark stays in the path. A
		// leading slash would make Path.Combine discard the downloads folder.
		var path = Uri.UnescapeDataString(address.Split('?')[0]).TrimStart('/');
		if (path == "config/config.json")
			return ("200 OK", "application/json", Configuration());
		if (path.EndsWith(".json") && Path.GetFileName(path).StartsWith("v_"))
			return ("200 OK", "application/json", Version(host));
		if (path is "assetbundles/" or "assetbundles/manifest")
			return ("200 OK", "text/plain", Manifest());

		var file = Path.GetFullPath(Path.Combine(downloads, path));
		// GetFullPath has resolved "..", so the prefix shows whether the path left the folder.
		// Without the separator, a sibling such as "downloads2" would match too.
		return file.StartsWith(downloads + Path.DirectorySeparatorChar) && File.Exists(file)
			? ("200 OK", "application/octet-stream", File.ReadAllBytes(file))
			: ("404 Not Found", "text/plain", []);
	}

	/// <summary>Players are sent to the address under which they have reached this server.</summary>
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
		const string Topic = "configuration file";
		return JsonSerializer.SerializeToUtf8Bytes(new Dictionary<string, object>
		{
			["enable_chat_channel"] = settings.Flag(Topic, "enable_chat_channel"),
			["enable_winning_streak"] = settings.Flag(Topic, "enable_winning_streak"),
			["unlock_pve_fans"] = settings.Int(Topic, "unlock_pve_fans"),
			["sandbox"] = options.Sandbox,
			["debug"] = options.Debug,
			["interstitial_ads"] = new Dictionary<string, object> { ["enable"] = settings.Flag(Topic, "interstitial_ads.enable") },
		});
	}

	byte[] Manifest()
	{
		var folder = Path.Combine(downloads, "assetbundles");
		var names = Directory.Exists(folder) ? Directory.GetFiles(folder).Select(f => Path.GetFileName(f) + "\n") : [];
		// Ordinal order keeps the list the same whatever order the file system returns.
		return Encoding.UTF8.GetBytes(string.Concat(names.Order(StringComparer.Ordinal)));
	}

	/// <summary>What has come of the next request.</summary>
	public sealed class Request
	{
		readonly byte[] arrived = new byte[8192];
		int length;

		/// <summary>
		/// Meaningful only once Take has returned null: a full buffer then holds an unfinished
		/// request with no room for its rest.
		/// </summary>
		public bool IsTooLong => length == arrived.Length;

		public void Read(IPipe pipe) => length += pipe.Read(arrived.AsSpan(length));

		/// <summary>The next request up to its empty line, or null.</summary>
		public string? Take()
		{
			var end = arrived.AsSpan(0, length).IndexOf("\r\n\r\n"u8);
			if (end < 0)
				return null;

			var request = Encoding.Latin1.GetString(arrived, 0, end);
			// Moves what follows to the front: with length 100 and end 56, 40 bytes move from 60
			// to 0.
			arrived.AsSpan(end + 4, length - end - 4).CopyTo(arrived);
			length -= end + 4;
			return request;
		}
	}
}
