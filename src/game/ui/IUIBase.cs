using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Implemented by all parts of the UI that ViewManager updates.</summary>
public interface IUIBase
{
	void OnOpen(object?[] paras);

	/// <summary>Called once per logic frame.</summary>
	void OnFixedUpdate();

	void ReciveMessage(IMessage message);

	/// <summary>Called in the frame after a server message, and once a minute. Screens update everything that may have changed. Never called
	/// during a round.</summary>
	void OnStateChanged();

	/// <summary>Called once per rendered frame.</summary>
	void OnRenderUpdate();

	void OnClose();
}
