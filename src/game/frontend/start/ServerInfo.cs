namespace ZT4;

/// <summary>The content of the version file: the login server's address, and the client versions that the server supports.</summary>
/// <param name="ServerStatus">The status of the server, for example "maintain" during maintenance</param>
/// <param name="IsTipUpdate">Whether the game should offer optional updates: 1 for yes, 0 for no</param>
public readonly record struct ServerInfo(string ServerUrl, int ServerPort, string ServerStatus, string ServerNotice, string DownloadUrl,
	int CurrentVersion, int MinVersion, int IsTipUpdate, string? andrAdsAppId, int andrAdsCodeId, string? tencentCodeId);
