namespace ZT4.Client;

/// <summary>Whose portrait a widget shows.</summary>
public enum HeadSculptureTye
{
	MySculpture,
	OppSculpture,
	OtherPlayer,
}
