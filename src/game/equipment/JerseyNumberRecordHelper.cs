using Zt4Proto;

namespace ZT4.Client;

public static class JerseyNumberRecordHelper
{
	/// <summary>Stand in place of an end time.</summary>
	internal const ulong Forever = 3600, NotOwned = 7200;

	public static bool IsForever(JerseyNumberRecord? record) => record?.ExpireTime == Forever;

	/// <summary>False for a special number that is only shown as one to win.</summary>
	public static bool IsOwned(JerseyNumberRecord? record) => record != null && record.ExpireTime != NotOwned;
}
