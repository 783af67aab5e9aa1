using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>Special expiry times of jersey numbers: one for numbers that never expire, and one for numbers that the player hasn't won
	/// yet.</summary>
	internal const ulong Forever = 3600, NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number. Some special numbers are listed before the player has won them.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
