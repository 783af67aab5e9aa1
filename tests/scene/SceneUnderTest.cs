using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The game's scenes with all cameras, and a logged-in player with the default equipment. No view is open.</summary>
sealed class SceneUnderTest : IDisposable
{
	readonly CoreUnderTest core = new();
	readonly ServerUnderTest server = new();

	public ServerClient Client { get; }

	public IEnumerable<string> Errors => core.Errors;

	public SceneUnderTest()
	{
		core.Until(() => Scenes.Find("Logic") != null && CameraManager.Instance?.GetAllCamera().Count > 0);
		Client = server.Connect();
		MessageDispatcher.Instance.DispatchMessage(Client.Register("Ana"));
		var profile = Client.LoadProfile();
		MessageDispatcher.Instance.DispatchMessage(profile);
		if (DataCenter.Instance.MyPlayerMsg == null)
			DataCenter.Instance.SetMyProfile(profile);
		DispatchServerMessages();
		core.Until(() => EquipManager.Instance.Inited);
	}

	public void Frame(float seconds = 1 / 30f) => core.Frame(seconds);

	public void Wait(double seconds)
	{
		for (; seconds > 0; seconds -= 1 / 30.0)
			Frame();
	}

	/// <summary>Passes all pending server messages to the game.</summary>
	public void DispatchServerMessages()
	{
		var messages = Client.ReceiveMessages().ToArray();
		Client.DiscardMessages();
		foreach (var message in messages)
			MessageDispatcher.Instance.DispatchMessage(message);
	}

	public void Dispose()
	{
		core.Dispose();
		server.Dispose();
	}
}
