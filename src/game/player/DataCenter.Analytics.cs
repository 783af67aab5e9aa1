namespace ZT4.Client;

// Milestones of the player's way.
partial class DataCenter
{
	public void RecordEvent(RecordEventType type) => EventLog.LogEvent(type.ToString());
}
