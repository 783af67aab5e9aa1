using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>Special values for the expiry time of a jersey number.</summary>
	internal const ulong Forever = 3600, NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number. Some special numbers are listed before the player has won them.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
