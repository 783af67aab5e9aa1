namespace ZT4.Client;

/// <summary>The chest page of the store. It sees to it that the player's chests are known.</summary>
public sealed class ChestPanel : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (!ChestManager.Instance.Inited)
			ChestManager.Instance.RequestChestRecord();
	}
}
