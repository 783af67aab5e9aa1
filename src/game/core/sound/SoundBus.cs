namespace ZT4.Client;

/// <summary>The categories of sounds, each of which has its own volume slider.</summary>
public enum SoundBus
{
	Music,
	Crowd,
	Effects,
}
