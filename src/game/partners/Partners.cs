using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Provides access to external services, such as ads and payments. A service is null if the server's configuration doesn't define it.
/// </summary>
public sealed class Partners : Singleton<Partners>, IGameMessageReceiver
{
	const string Sandbox = "sandbox";

	Dictionary<string, object> serviceNames = [];

	public IBilling? Shop { get; private set; }

	public ISignIn? SignIn { get; private set; }

	public IAdNetwork? Ads { get; private set; }

	public IAnalytics? Analytics { get; private set; }

	public IBoards? Boards { get; private set; }

	/// <summary>Returns the URL of an external page or service by its name in the configuration, or null if there is none.</summary>
	public string? Url(string name) => ServiceName(name) switch
	{
		"" => null,
		Sandbox => SandboxClient.Address(name),
		var address => address,
	};

	string ServiceName(string service) => serviceNames.GetValueOrDefault(service) as string ?? "";

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() != OPCODE_GAME.MsgLoadServerConfig)
			return;
		serviceNames = ZT4.Application.TryGetConfigValue<Dictionary<string, object>>("partners", out var found) && found != null
			? found
			: [];
		Shop = ServiceName("shop") == Sandbox ? new SandboxShop() : null;
		SignIn = ServiceName("sign-in") == Sandbox ? new SandboxSignIn() : null;
		Ads = ServiceName("ads") == Sandbox ? new SandboxAds() : null;
		Analytics = ServiceName("analytics") == Sandbox ? new SandboxAnalytics() : null;
		Boards = ServiceName("boards") == Sandbox ? new SandboxBoards() : null;
	}
}
