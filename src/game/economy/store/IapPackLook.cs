/*
 * Maps a pack type to image paths and text ids; the texts are ids that still have to be looked up.
 */
namespace ZT4.Client;

/// <summary>The images and texts of a temporary pack.</summary>
public sealed record IapPackLook(string Icon, string Title, string Description, string ImagePath)
{
	/// <summary>
	/// Indexed by the value of IapPackType, so the order must match the enum: TicketSupply is 6 and
	/// finds the second "ticket" entry.
	/// </summary>
	static readonly (string Icon, string Image, string Text)[] names =
	[
		("level", "upgrade", "Upgrade"), ("stadium", "stadium", "Stadium"), ("enerygy", "enerygy", "Energy"),
		("streak", "streak", "Streak"), ("encourage", "encourage", "Encourage"), ("ticket", "ticket", "Ticket"), ("ticket", "ticket", "Ticket"),
		("equip", "equip", "Equip"), ("equip", "equip", "Equip"), ("equip", "equip", "Equip"),
	];

	public static IapPackLook Of(IapPackType type)
	{
		var (icon, image, text) = names[Math.Clamp((int)type, 0, names.Length - 1)];
		return new("UI/Main_IapPack/iappack_" + icon, "TXT_IapPack_Title_" + text, "TXT_IapPackTip_" + text, "UI/IAPPackage/" + image);
	}
}
