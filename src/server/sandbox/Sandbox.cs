using System.Globalization;
using System.Net;

namespace Server;

/// <summary>
/// Simulates external services, such as payment, sign-in and ads, so that they can be tested without real accounts or money. The control
/// panel at /sandbox/ only works on the same computer.
/// </summary>
sealed class Sandbox : IDisposable
{
	public const string BasePath = "/sandbox/";

	readonly World world;
	readonly SandboxKeys keys = new();
	readonly SandboxPartner[] partners;
	readonly SandboxPage page;

	public Sandbox(ServerOptions options, World world, Partners partnerSettings)
	{
		this.world = world;
		var folder = Path.Combine(options.DataFolder, "sandbox");
		SandboxShop shop = new(world, keys, folder);
		SandboxAnalytics analytics = new(folder);
		partners = [.. new SandboxPartner[] { shop, new SandboxSignIn(world, keys), new SandboxAds(), analytics, new SandboxBoards(),
			new SandboxWebPage("rating"), new SandboxWebPage("help"), new SandboxWebPage("letter"), new SandboxWebPage("privacy"),
			new SandboxAddress(), new SandboxRegion(), new SandboxLinks(ReadSalt(options.ContentFolder)) }
			.Where(p => partnerSettings.IsSimulated(p.Name))];
		page = new(partners, shop, analytics);
		world.Signatures.SimulatedKey = service =>
			partnerSettings.IsSimulated(service == Signatures.Store ? "shop" : "sign-in") ? keys.Of(service) : null;
	}

	static string ReadSalt(string content) =>
		Path.Combine(content, "link_salt.txt") is var file && File.Exists(file) ? File.ReadAllText(file).Trim() : "";

	/// <summary>Returns the response of a simulated service, or null if the address doesn't exist.</summary>
	/// <param name="address">The part of the address after "/sandbox/"</param>
	/// <param name="caller">The client's IP address</param>
	public SandboxReply? Answer(string address, string caller)
	{
		var parts = address.Split('?', 2);
		SandboxQuery query = new(parts.ElementAtOrDefault(1) ?? "");
		if (parts[0] is "" or "answer")
			return IsLocal(caller) ? page.Answer(parts[0], query) : null;

		var path = parts[0].Split('/', 2);
		if (Array.Find(partners, p => p.Name == path[0]) is not { } partner)
			return null;

		var action = path.ElementAtOrDefault(1) ?? "";
		var time = DateTimeOffset.FromUnixTimeSeconds(world.Now).ToString("HH:mm:ss", CultureInfo.InvariantCulture);
		foreach (var line in partner.Describe(action, query))
			partner.AddToLog(time, line);
		return partner.Handle(action, query);
	}

	static bool IsLocal(string caller) =>
		IPAddress.TryParse(caller, out var address) && IPAddress.IsLoopback(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address);

	public void Dispose() => keys.Dispose();
}
