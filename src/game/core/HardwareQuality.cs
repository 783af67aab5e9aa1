namespace ZT4;

/// <summary>How strong the machine is.</summary>
public enum HardwareQuality
{
	Low = 1,
	Middle = 2,
	High = 3,
}
