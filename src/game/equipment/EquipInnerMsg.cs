namespace ZT4.Client;

/// <summary>The names of the values in the client's internal messages about equipment.</summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
