using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>A special expiry time for jersey numbers that never expire.</summary>
	internal const ulong Forever = 3600;

	/// <summary>A special expiry time for jersey numbers that the player doesn't own.</summary>
	internal const ulong NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number. The wardrobe also lists special numbers that they don't own.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
