using System.Collections;
using System.Globalization;
using System.IO.Compression;
using System.Text.Json;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Downloads the login server's address, the configuration and new assets from the content server.
partial class VC_Load
{
	/// <summary>The URL of the content server. The tuning value "CdnUrl" overrides the default address.</summary>
	public static string BaseUrl => GameConfigurations.Instance.GetMyConfig<string>("CdnUrl") is { Length: > 0 } address
		? address.TrimEnd('/')
		: $"http://{GameProgram.Options.ServerHost}:{GameProgram.Options.ContentPort}";

	public static string GetFullCdnUrl(string baseUrl) => $"{baseUrl}/android/live/v_{ZT4.Application.BuildTag}.json";

	public static string GetConfigCdnUrl() => BaseUrl + "/config/config.json";

	/// <summary>How long to wait before the next attempt after a download has failed, in seconds.</summary>
	const float RetryPause = 1;

	/// <summary>
	/// Downloads a text file from the content server. If this fails, tells the player why, and tries again until it succeeds.
	/// </summary>
	/// <param name="completeCb">Reads the file. If it throws an exception, the download counts as failed</param>
	public IEnumerator DownloadVersionFile(string url, Action<string> completeCb, string error = "[Download] error downloading version file:")
	{
		var address = new Uri(url).Authority;
		string? lastProblem = null;
		while (true)
		{
			using var download = new Download(url);
			do
				yield return null;
			while (!download.Poll());

			string errorDetails;
			if (download.Fault != null)
				errorDetails = $"{error} {url} ({download.Fault})";
			else
				try
				{
					completeCb(download.Text);
					MessageBox.CloseAlertBox();
					yield break;
				}
				catch (Exception e)
					when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException or OverflowException)
				{
					errorDetails = $"VC_Load: Parsing version file error. Url = {url}, Content = {download.Text}: {e.Message}";
				}

			var problem = download.HasResponse
				? TextManager.Instance.Fill("TXT_WrongServer", address)
				: Connection.DescribeUnreachable(address, Texts.NetworkError);
			if (problem != lastProblem)
				Log.Error(errorDetails);
			// Leave an open message alone, because its opening animation would start again after every attempt.
			if (problem != lastProblem || !MessageBox.IsOpen)
				MessageBox.ShowProblem(problem);
			lastProblem = problem;
			yield return Wait.Seconds(RetryPause);
		}
	}

	public static void ParseVersionFile(string text)
	{
		using var file = JsonDocument.Parse(text);
		var root = file.RootElement;
		var server = root.GetProperty("server");
		var (url, port) = (GetText(server, "url"), GetNumber(server, "port"));
		Connection.Instance.ChooseLoginServer(url, port);

		var info = new ServerInfo(url, port, GetText(server, "status"), GetText(server, "notice"), GetText(root, "DownloadUrl"),
			GetNumber(root, "CurrentVersion"), GetNumber(root, "MinVersion"), GetNumber(root, "force_update"),
			root.TryGetProperty("andrAdsAppId", out var app) ? app.ToString() : null,
			root.TryGetProperty("andrAdsCodeId", out _) ? GetNumber(root, "andrAdsCodeId") : 0,
			root.TryGetProperty("tencentCodeId", out var codes) ? codes.ToString() : null);
		if (info.tencentCodeId != null)
			AdsManager.Instance.SetAdCodeIds(info.tencentCodeId);
		ZT4.Application.s_serverInfo = info;
	}

	static string GetText(JsonElement element, string key) => element.GetProperty(key).ToString();

	// Some version files store numbers as strings.
	static int GetNumber(JsonElement element, string key) => int.Parse(GetText(element, key), CultureInfo.InvariantCulture);

	public static void ParseConfigFile(string text)
	{
		using var file = JsonDocument.Parse(text);
		ZT4.Application.s_configInfo = file.RootElement.ValueKind == JsonValueKind.Object ? ToDictionary(file.RootElement) : [];
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgLoadServerConfig));
	}

	/// <summary>Converts a JSON object to a dictionary.</summary>
	public static Dictionary<string, object> ToDictionary(JsonElement element)
	{
		Dictionary<string, object> map = [];
		foreach (var entry in element.EnumerateObject())
			if (ToValue(entry.Value) is { } value)
				map[entry.Name] = value;
		return map;
	}

	static object? ToValue(JsonElement value) => value.ValueKind switch
	{
		JsonValueKind.Object => ToDictionary(value),
		JsonValueKind.Array => value.EnumerateArray().Select(ToValue).ToList(),
		JsonValueKind.Number => value.TryGetInt64(out var integer) ? (object)integer : value.GetDouble(),
		JsonValueKind.String => value.GetString(),
		JsonValueKind.True or JsonValueKind.False => value.GetBoolean(),
		_ => null,
	};

	public static bool IsServerMainta() => ZT4.Application.s_serverInfo.ServerStatus?.Equals("maintain", StringComparison.OrdinalIgnoreCase) == true;

	public static bool ShouldForceUpdate() => Util.GetVersionCode() < ZT4.Application.s_serverInfo.MinVersion;

	public static bool ShouldCompatibleUpdateTip() =>
		Util.GetVersionCode() < ZT4.Application.s_serverInfo.CurrentVersion && ZT4.Application.s_serverInfo.IsTipUpdate == 1;

	/// <summary>
	/// Downloads ZIP files with new assets, which replace the installed ones. Files that can't be downloaded are skipped.
	/// </summary>
	IEnumerator DownloadAssetBundles()
	{
		var folderUrl = BaseUrl + "/assetbundles/";
		string[] names = [];
		yield return Run(DownloadVersionFile(folderUrl + "manifest",
			text => names = text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries),
			"[VCLoad] Error initializing ABM."));
		foreach (var name in names)
		{
			// The server's name for the ZIP file becomes a folder name, so it must not contain a path.
			if (name != Path.GetFileName(name) || name is "." or "..")
				continue;
			using var bundle = new Download(folderUrl + Uri.EscapeDataString(name), 120);
			do
				yield return null;
			while (!bundle.Poll());
			if (bundle.Body != null)
				ResourceManager.Instance.CacheAssetBundle(name, Unpack(name, bundle.Body));
		}
	}

	static string? Unpack(string name, byte[] zipFile)
	{
		var folder = Path.Combine(SavedSettings.Folder, "bundles", name);
		try
		{
			if (Directory.Exists(folder))
				Directory.Delete(folder, recursive: true);
			ZipFile.ExtractToDirectory(new MemoryStream(zipFile), folder);
			return folder;
		}
		catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
		{
			Log.Error(e, $"Can't unpack the asset bundle {name}");
			return null;
		}
	}
}
