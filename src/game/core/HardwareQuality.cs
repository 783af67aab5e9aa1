namespace ZT4;

/// <summary>The performance class of a computer.</summary>
public enum HardwareQuality
{
	Low = 1,
	Middle = 2,
	High = 3,
}
