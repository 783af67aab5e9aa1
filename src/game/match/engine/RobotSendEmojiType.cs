namespace ZT4.Client;

/// <summary>A robot's manners in a match.</summary>
public enum RobotSendEmojiType
{
	Common,
	Aggressive,

	/// <summary>Has the common emojis too.</summary>
	Conversable,
}
