namespace ZT4.Client;

/// <summary>How a robot uses emojis during a match.</summary>
public enum RobotSendEmojiType
{
	Common,
	Aggressive,

	/// <summary>Uses the same emojis as Common.</summary>
	Conversable,
}
