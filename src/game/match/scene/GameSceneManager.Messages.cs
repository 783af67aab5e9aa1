/*
 * Accepts messages and requests about flags or flashes, and does nothing with them.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

partial class GameSceneManager
{
	public void ReciveMessage(IMessage message)
	{
	}

	public void RandomPlaceFlag()
	{
	}

	public void RandomPlaceFlashLight()
	{
	}

	public void ActiveFlag(bool active)
	{
	}
}
