namespace ZT4.Client;

/// <summary>The categories of sounds. Each has its own volume slider.</summary>
public enum SoundBus
{
	Music,
	Crowd,
	Effects,
}
