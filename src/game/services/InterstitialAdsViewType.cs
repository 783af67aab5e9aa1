namespace ZT4.Client;

/// <summary>Windows that may show a film when they close.</summary>
public enum InterstitialAdsViewType
{
	Mail,
	Setting,
	Activity,
	Club,
	PlayerInfo,
	Count
}
