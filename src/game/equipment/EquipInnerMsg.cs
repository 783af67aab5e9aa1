namespace ZT4.Client;

/// <summary>
/// The keys for item ids in notifications about the player's equipment. These notifications are only sent within the client.
/// </summary>
public enum EquipInnerMsg
{
	EquipId,
	SourceId,
	ReplacedId,
	ItemId,
	AppearanceId,
}
