namespace ZT4.Client;

/// <summary>Types of windows that can show a full-screen ad when they close.</summary>
public enum InterstitialAdsViewType
{
	Mail,
	Setting,
	Activity,
	Club,
	PlayerInfo,
	Count
}
