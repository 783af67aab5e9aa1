using Google.Protobuf;

namespace Server;

/// <summary>
/// Loads and caches database records of one type. Changes are saved at the end of each request, but only to records that this request has
/// loaded. So load a record again in every request instead of keeping a reference to it.
/// </summary>
/// <param name="upgrade">Called with each loaded record, to add fields that earlier versions didn't have</param>
sealed class Records<T>(Store store, string table, MessageParser<T> parser, Action<T>? upgrade = null) : IRecords
	where T : class, IMessage<T>
{
	const int MaxCached = 2000;

	sealed class Entry(T value, byte[] stored)
	{
		public readonly T Value = value;
		public byte[] Stored = stored;
		public long LastUse;
	}

	readonly string selectSql = $"SELECT data FROM {table} WHERE id = $1";
	readonly string upsertSql = $"INSERT INTO {table} (id, data) VALUES ($1, $2) ON CONFLICT (id) DO UPDATE SET data = $2";
	readonly string deleteSql = $"DELETE FROM {table} WHERE id = $1";

	readonly Dictionary<long, Entry> entries = [];
	readonly HashSet<long> usedInRequest = [];
	long useCount;

	public T? Find(long id)
	{
		if (!entries.TryGetValue(id, out var entry))
		{
			if (store.Query(selectSql, r => r.GetFieldValue<byte[]>(0), id) is not [var bytes])
				return null;

			entries[id] = entry = new(parser.ParseFrom(bytes), bytes);
			upgrade?.Invoke(entry.Value);
		}
		entry.LastUse = ++useCount;
		usedInRequest.Add(id);
		return entry.Value;
	}

	/// <exception cref="KeyNotFoundException">The record doesn't exist.</exception>
	public T this[long id] => Find(id) ?? throw new KeyNotFoundException($"there is no {table} with the id {id}");

	public void Add(long id, T value)
	{
		entries[id] = new(value, []) { LastUse = ++useCount };
		usedInRequest.Add(id);
	}

	public void Remove(long id)
	{
		store.Change(deleteSql, id);
		entries.Remove(id);
		usedInRequest.Remove(id);
	}

	public void Save()
	{
		foreach (var id in usedInRequest)
		{
			var entry = entries[id];
			var bytes = entry.Value.ToByteArray();
			if (bytes.AsSpan().SequenceEqual(entry.Stored))
				continue;

			store.Change(upsertSql, id, bytes);
			entry.Stored = bytes;
		}
		usedInRequest.Clear();
		if (entries.Count > 2 * MaxCached)
			foreach (var (id, _) in entries.OrderBy(e => e.Value.LastUse).Take(entries.Count - MaxCached).ToArray())
				entries.Remove(id);
	}

	public void Discard()
	{
		foreach (var id in usedInRequest)
			entries.Remove(id);
		usedInRequest.Clear();
	}

	public void ClearCache()
	{
		entries.Clear();
		usedInRequest.Clear();
	}
}
