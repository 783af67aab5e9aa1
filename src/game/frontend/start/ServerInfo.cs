namespace ZT4;

/// <summary>What the version file says about the login server and the versions that may play.</summary>
/// <param name="ServerStatus">"maintain" closes the game for now</param>
/// <param name="IsTipUpdate">1 offers the new version to those who could do without</param>
public readonly record struct ServerInfo(string ServerUrl, int ServerPort, string ServerStatus, string ServerNotice, string DownloadUrl,
	int CurrentVersion, int MinVersion, int IsTipUpdate, string? andrAdsAppId, int andrAdsCodeId, string? tencentCodeId);
