namespace ZT4.Client;

/// <summary>Kinds of account that another can be turned into.</summary>
public enum BindType
{
	faceBook,
	googleplaygames
}
