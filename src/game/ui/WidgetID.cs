namespace ZT4.Client;

/// <summary>The ids of all widgets, which are also the names of their templates.</summary>
public static class WidgetID
{
	public const string
		GW_ShowLoading = "GW_ShowLoading",
		GW_Emotion = "GW_Emotion",
		GW_ParasArea = "GW_ParasArea",
		GW_ShowAttributes = "GW_ShowAttributes",
		GW_GuidStart = "GW_GuidStart",
		GW_QuitGuid = "GW_QuitGuid",
		ScoreBoard = "ScoreBoard",
		PveBaziBoard = "PveBaziBoard",
		FrameManageWiget = "FrameManageWiget",
		PveIntegralBoard = "PveIntegralBoard",
		PveShootBoard = "PveShootBoard",
		PveKeepBoard = "PveKeepBoard",
		GW_PveBoard = "GW_PveBoard",
		GW_PveDebugMode = "GW_PveDebugMode",
		GW_DeveloperTools = "GW_DeveloperTools";
}
