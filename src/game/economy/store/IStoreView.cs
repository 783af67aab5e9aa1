namespace ZT4.Client;

/// <summary>A page of the store. It shows or hides itself when the player selects another page.</summary>
public interface IStoreView
{
	void OnOtherShow(StorePart part);
}
