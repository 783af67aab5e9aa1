namespace ZT4.Client;

/// <summary>Pictures of a social network; there are none here.</summary>
public static class FaceBook
{
	public static bool IsFaceBook(string iconName) => false;
}
