namespace ZT4;

/// <summary>The content of the version file: the login server's address, and the client versions that the server supports.</summary>
/// <param name="ServerStatus">"maintain" if the server is under maintenance</param>
/// <param name="IsTipUpdate">1 if players should be told about optional updates</param>
public readonly record struct ServerInfo(string ServerUrl, int ServerPort, string ServerStatus, string ServerNotice, string DownloadUrl,
	int CurrentVersion, int MinVersion, int IsTipUpdate, string? andrAdsAppId, int andrAdsCodeId, string? tencentCodeId);
