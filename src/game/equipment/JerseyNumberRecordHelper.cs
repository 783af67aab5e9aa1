using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>Special values instead of an expiry time: the jersey number never expires, or the player doesn't own it.</summary>
	internal const ulong Forever = 3600;

	internal const ulong NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number. Some special numbers have a record before the player owns them.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
