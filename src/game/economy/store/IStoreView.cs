namespace ZT4.Client;

/// <summary>A page of the store. It shows itself when the store turns to it, and hides when it turns to another.</summary>
public interface IStoreView
{
	void OnOtherShow(StorePart part);
}
