using System.Collections;
using System.Text.Json;

namespace ZT4.Client;

/// <summary>Sends requests to the sandbox, the part of the content server that simulates external services.</summary>
static class SandboxClient
{
	public static string Address(string service) => $"{VC_Load.BaseUrl}/sandbox/{service}";

	/// <summary>Sends a request to a simulated external service.</summary>
	/// <param name="done">Receives the response on the main thread, or null if the request failed or was refused</param>
	public static void Request(string service, string action, Action<JsonElement?>? done, params (string Name, string Value)[] parameters) =>
		MonoHelper.StartRoutine(Download(
			$"{Address(service)}/{action}?{string.Join('&', parameters.Select(static p => $"{p.Name}={Uri.EscapeDataString(p.Value)}"))}",
			done));

	static IEnumerator Download(string address, Action<JsonElement?>? done)
	{
		using var download = new Download(address);
		while (!download.Poll())
			yield return null;
		done?.Invoke(download.Fault == null ? Read(download.Text) : null);
	}

	static JsonElement? Read(string answer)
	{
		try
		{
			using var response = JsonDocument.Parse(answer);
			var root = response.RootElement;
			return root.ValueKind == JsonValueKind.Object && root.TryGetProperty("refused", out _) ? null : root.Clone();
		}
		catch (JsonException)
		{
			return null;
		}
	}
}
