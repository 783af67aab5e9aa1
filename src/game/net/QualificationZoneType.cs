namespace ZT4.Client;

/// <summary>Where a place in a league group leads.</summary>
public enum QualificationZoneType
{
	/// <summary>Promotion.</summary>
	QZUp,

	/// <summary>Relegation.</summary>
	QZDown,

	/// <summary>The same league again.</summary>
	QZ,
}
