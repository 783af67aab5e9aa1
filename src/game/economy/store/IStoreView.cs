namespace ZT4.Client;

/// <summary>A page of the store.</summary>
public interface IStoreView
{
	void OnOtherShow(StorePart part);
}
