using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	internal const ulong Forever = 3600, NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns whether the player owns a jersey number.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
