using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Packs that are sold for money.</summary>
public sealed class IapPackManager : Singleton<IapPackManager>, IGameMessageReceiver
{
	/// <summary>The packs on offer; null before they have arrived.</summary>
	public IapPackRecordMsg? iapPackRecordMsg { get; private set; }

	/// <summary>A pack that the player has not seen yet.</summary>
	public bool HasNewPack(out IapPackType type)
	{
		type = IapPackType.Upgrade;
		return false;
	}

	/// <summary>The free pack of the day, or of the week, still waits.</summary>
	public bool NotBuyFreePack(bool daily) => false;

	public void ReciveMessage(IMessage message)
	{
		if (message is IapPackRecordMsg records)
			iapPackRecordMsg = records;
	}
}
