using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The interface through which <see cref="ViewManager"/> updates view components, windows and their parts.</summary>
public interface IUIBase
{
	void OnOpen(object?[] paras);

	/// <summary>Called once per logic frame.</summary>
	void OnFixedUpdate();

	void ReciveMessage(IMessage message);

	/// <summary>
	/// Called in the frame after a server message, and once a minute. All managers are up to date by then, so pages should refresh anything
	/// that depends on them. Never called during a round.
	/// </summary>
	void OnStateChanged();

	/// <summary>Called once per rendered frame.</summary>
	void OnRenderUpdate();

	void OnClose();
}
