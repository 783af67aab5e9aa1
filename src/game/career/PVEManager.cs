using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Hands career messages to the career server and to the levels.</summary>
public sealed partial class PVEManager : Singleton<PVEManager>, IGameMessageReceiver
{
	/// <summary>The first career levels are explained step by step.</summary>
	public bool IsInPVEGuide() => false;

	/// <summary>There is a career to play.</summary>
	public static bool EnablePVE => false;

	/// <summary>The player has too few fans for the career.</summary>
	public bool IsPVElocked() => true;

	/// <summary>How far the career's guide is; 5 when there is nothing to guide.</summary>
	public int ShowPVEGuide() => 5;

	public void ReciveMessage(IMessage message)
	{
	}
}
