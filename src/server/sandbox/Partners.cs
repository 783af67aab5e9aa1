namespace Server;

/// <summary>Lists the external services that the game uses, such as ads and payment.</summary>
sealed class Partners
{
	public const string Sandbox = "sandbox";

	static readonly string[] names =
		["shop", "sign-in", "ads", "analytics", "boards", "rating", "help", "letter", "share", "privacy", "links", "address", "region"];

	/// <summary>
	/// The name or address of each external service. "sandbox" means that the server simulates the service, and an empty string means that
	/// there is no such service.
	/// </summary>
	public IReadOnlyDictionary<string, string> All { get; }

	/// <param name="sandbox">Whether to simulate all services that aren't configured</param>
	public Partners(Settings settings, bool sandbox) =>
		All = names.ToDictionary(static n => n, n =>
			settings.Text("partners", n) is var value && value is not ("" or Sandbox) ? value : sandbox ? Sandbox : "");

	public bool IsSimulated(string name) => All[name] == Sandbox;
}
