namespace ZT4.Client;

/// <summary>The names of the values in internal messages about equipment.</summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
