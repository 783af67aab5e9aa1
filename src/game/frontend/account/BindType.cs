namespace ZT4.Client;

/// <summary>The external services that a guest account can be linked to.</summary>
public enum BindType
{
	faceBook,
	googleplaygames
}
