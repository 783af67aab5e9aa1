namespace ZT4.Client;

/// <summary>For what signs its lines in a log with its class's name.</summary>
public abstract class LogBase
{
	public string LOG_TAG => GetType().Name;
}
