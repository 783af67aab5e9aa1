namespace ZT4.Client;

/// <summary>The keys under which events about worn things carry their values.</summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
