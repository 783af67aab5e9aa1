using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>Special values of a number's expiry time: the number never expires, or the player hasn't won it yet.</summary>
	internal const ulong Forever = 3600, NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>Returns false for a special number that the player hasn't won yet.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
