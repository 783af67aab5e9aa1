namespace ZT4.Client;

// Starts the analytics service, and reports the player's milestones to it, such as the end of the tutorial.
partial class DataCenter
{
	/// <summary>Starts the analytics service, and only uses the player's advertising identifier if they have agreed to it.</summary>
	public void InitEventTrackingWrappers()
	{
		if (Partners.Instance.Analytics is not { } analytics)
			return;
		EventLog.FirebaseIsReady = true;
		EventLog.LogEvent("AppStart");
		EventLog.Send(AnalyticsChannel.Social, "fb_mobile_activate_app", []);
		awaitsIdentifier = Archive.IsMaxPrivacy() && Archive.HasUserConsent();
		analytics.Start(awaitsIdentifier, identifier =>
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
		// The attribution service, which measures the success of ads, doesn't support this tutorial event.
		if (type != RecordEventType.SecondMatchGuideBack)
			EventLog.Send(AnalyticsChannel.Attribution, type.ToString(), []);
		EventLog.Send(AnalyticsChannel.Social, type.ToString(), []);
		if (type is RecordEventType.GameTutorialOver or RecordEventType.RegisterOver)
			EventLog.Send(AnalyticsChannel.Social, type == RecordEventType.RegisterOver
				? "fb_mobile_complete_registration"
				: "fb_mobile_tutorial_completion", []);
	}
}
