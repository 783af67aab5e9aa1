namespace ZT4.Client;

/// <summary>The store's chest page. Loads the player's chests if necessary.</summary>
public sealed class ChestPanel : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (!ChestManager.Instance.Inited)
			ChestManager.Instance.RequestChestRecord();
	}
}
