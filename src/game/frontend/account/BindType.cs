namespace ZT4.Client;

/// <summary>The types of account that a guest account can be converted to.</summary>
public enum BindType
{
	faceBook,
	googleplaygames
}
