namespace ZT4.Client;

/// <summary>A page of the store. When the store switches to another page, each page shows or hides itself.</summary>
public interface IStoreView
{
	void OnOtherShow(StorePart part);
}
