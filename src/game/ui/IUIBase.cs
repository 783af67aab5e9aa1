using Google.Protobuf;

namespace ZT4.Client;

/// <summary>What the view manager drives: view components, windows and the parts inside windows.</summary>
public interface IUIBase
{
	void OnOpen(object?[] paras);

	/// <summary>Once a logic frame.</summary>
	void OnFixedUpdate();

	void ReciveMessage(IMessage message);

	/// <summary>Once a rendered frame.</summary>
	void OnRenderUpdate();

	void OnClose();
}
