namespace ZT4.Client;

/// <summary>Determines whose portrait a widget shows.</summary>
public enum HeadSculptureTye
{
	MySculpture,
	OppSculpture,
	OtherPlayer,
}
