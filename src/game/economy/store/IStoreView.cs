namespace ZT4.Client;

/// <summary>A page of the store, which shows or hides itself when the player selects a page.</summary>
public interface IStoreView
{
	void OnOtherShow(StorePart part);
}
