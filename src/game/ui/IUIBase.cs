using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Implemented by all parts of the UI that ViewManager updates.</summary>
public interface IUIBase
{
	void OnOpen(object?[] paras);

	/// <summary>Called once per logic frame.</summary>
	void OnFixedUpdate();

	void ReciveMessage(IMessage message);

	/// <summary>Updates the screen after a server message, and once a minute. Not called while a round of a match is running.</summary>
	void OnStateChanged();

	/// <summary>Called once per rendered frame.</summary>
	void OnRenderUpdate();

	void OnClose();
}
