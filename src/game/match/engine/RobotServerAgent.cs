using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Stands between the match and a robot opponent: turns every message to the robot's side, and its answers back.</summary>
public sealed class RobotServerAgent : Singleton<RobotServerAgent>, IServer, IFixedUpdate
{
	/// <summary>What I send.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
	}

	/// <summary>What the match receives.</summary>
	public void ReceiveServerMsg(IMessage message)
	{
	}

	/// <summary>What the robot answers.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
	}

	public void OnFixedUpdate()
	{
	}
}
