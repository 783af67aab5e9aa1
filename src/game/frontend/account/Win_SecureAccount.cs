using Google.Protobuf;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Thanks the player who binds his account to the social network with diamonds.</summary>
public sealed class Win_SecureAccount : UIWindowBase
{
	const int Diamonds = 10002, Thanks = 10;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		foreach (var name in (ReadOnlySpan<string>)["CloseBtn1", "CloseBtn2", "FacebookBtn"])
			this.SetButton(name, null, CloseWindow);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is BindFacebookMsg { Success: true })
			RewardFlight.Tell([new(Diamonds, Thanks, IndexType.Diamond)]);
	}
}
