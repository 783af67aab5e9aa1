namespace ZT4;

/// <summary>The login server's address, and the client versions that it supports.</summary>
public readonly record struct ServerInfo(string ServerUrl, int ServerPort, string ServerStatus, string ServerNotice, string DownloadUrl,
	int CurrentVersion, int MinVersion, int IsTipUpdate, string? andrAdsAppId, int andrAdsCodeId, string? tencentCodeId);
