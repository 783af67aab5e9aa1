namespace ZT4.Client;

// Whoever counts what players do, and milestones of the player's way.
partial class DataCenter
{
	/// <summary>
	/// Starts the counting service, once its name and the player's answer are known. Who was never asked is not known again by an identifier.
	/// </summary>
	public void InitEventTrackingWrappers()
	{
		if (Partners.Instance.Analytics is not { } counting)
			return;
		EventLog.FirebaseIsReady = true;
		EventLog.LogEvent("AppStart");
		EventLog.Send(AnalyticsChannel.Social, "fb_mobile_activate_app", []);
		awaitsIdentifier = Archive.IsMaxPrivacy() && Archive.HasUserConsent();
		counting.Start(awaitsIdentifier, identifier =>
		{
			(ADID, awaitsIdentifier) = (identifier, false);
			EventLog.LogEvent("adid", "id", identifier);
			EventLog.SetPlayerInfo("adid", identifier);
			LogDeepLink();
		});
	}

	public void RecordEvent(RecordEventType type)
	{
		if (type == RecordEventType.VideoStatisticalData)
		{
			if (Archive.GetThreeAdsConfig() is not (>= 0 and <= 2 and var choice))
				return;
			type = RecordEventType.AdsClickNoSkipable + choice;
		}
		else
			SdkLogManager.LogGuideEvent((int)type, type.ToString());
		EventLog.LogEvent(type.ToString());
		// Attribution has no word for that one.
		if (type != RecordEventType.SecondMatchGuideBack)
			EventLog.Send(AnalyticsChannel.Attribution, type.ToString(), []);
		EventLog.Send(AnalyticsChannel.Social, type.ToString(), []);
		if (type is RecordEventType.GameTutorialOver or RecordEventType.RegisterOver)
			EventLog.Send(AnalyticsChannel.Social, type == RecordEventType.RegisterOver ? "fb_mobile_complete_registration" : "fb_mobile_tutorial_completion", []);
	}
}
