using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>If a jersey number never expires, this value is stored instead of an expiry time.</summary>
	internal const ulong Forever = 3600;

	/// <summary>If the player doesn't own a jersey number, this value is stored instead of an expiry time.</summary>
	internal const ulong NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number. The wardrobe also lists special numbers that they don't own.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
