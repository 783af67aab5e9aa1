using Google.Protobuf;

namespace ZT4.Client;

/// <summary>What the view manager drives: view components, windows and the parts inside windows.</summary>
public interface IUIBase
{
	void OnOpen(object?[] paras);

	/// <summary>Once a logic frame.</summary>
	void OnFixedUpdate();

	void ReciveMessage(IMessage message);

	/// <summary>
	/// In the frame after news from the server, and each minute: every manager knows by now what has come and what has run out. Pages
	/// that show something of it write it anew here. Never while a round is played.
	/// </summary>
	void OnStateChanged();

	/// <summary>Once a rendered frame.</summary>
	void OnRenderUpdate();

	void OnClose();
}
