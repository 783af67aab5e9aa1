namespace ZT4.Client;

/// <summary>Sounds that the player makes louder or softer together.</summary>
public enum SoundBus
{
	Music,
	Crowd,
	Effects,
}
