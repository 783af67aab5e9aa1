namespace ZT4.Client;

/// <summary>Identifies the values in messages about equipment that the client sends to itself.</summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
