using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The three scenes with their cameras, and a player who is logged in and owns his first things. No screen is open.</summary>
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
		var profile = Client.Load();
		MessageDispatcher.Instance.DispatchMessage(profile);
		if (DataCenter.Instance.MyPlayerMsg == null)
			DataCenter.Instance.KeepProfile(profile);
		Receive();
		core.Until(() => EquipManager.Instance.Inited);
	}

	public void Frame(float seconds = 1 / 30f) => core.Frame(seconds);

	public void Wait(double seconds)
	{
		for (; seconds > 0; seconds -= 1 / 30.0)
			Frame();
	}

	/// <summary>What the server has sent reaches the game.</summary>
	public void Receive()
	{
		var messages = Client.Unread.ToArray();
		Client.Forget();
		foreach (var message in messages)
			MessageDispatcher.Instance.DispatchMessage(message);
	}

	public void Dispose()
	{
		core.Dispose();
		server.Dispose();
	}
}
