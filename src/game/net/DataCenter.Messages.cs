using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// What each message does to the player's state.
partial class DataCenter
{
	public void ReciveMessage(IMessage message)
	{
	}

	/// <summary>Forgets what belongs to one login.</summary>
	public void Disconnect()
	{
	}

	/// <summary>The countdowns that screens show.</summary>
	public void OnRenderUpdate()
	{
	}
}
