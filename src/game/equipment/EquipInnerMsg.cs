namespace ZT4.Client;

/// <summary>The names of the values that messages about equipment contain.</summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
