using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Stands in for the game server in the tutorial match: one practice after the other, each until it succeeds.</summary>
public sealed class GuideSever : Singleton<GuideSever>
{
	/// <summary>For the first overlay of the tutorial.</summary>
	public bool ground1IsFarst;

	/// <summary>What I send.</summary>
	public void ReceiveMsg(IMessage message)
	{
	}

	/// <summary>Prepares the present practice and starts it.</summary>
	public void SetConfig()
	{
	}

	/// <summary>Leaves a tutorial that was opened again from the help window.</summary>
	public void SKipFun()
	{
	}
}
