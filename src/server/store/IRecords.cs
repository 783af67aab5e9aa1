namespace Server;

/// <summary>Saves or discards the changes that a request has made to database records of one type.</summary>
interface IRecords
{
	/// <summary>Writes the changed records to the database.</summary>
	void Save();

	/// <summary>Discards all changes that a failed request has made to the records.</summary>
	void Discard();

	/// <summary>
	/// Removes all records from memory, so that they are loaded from the database again. Call this after a failed save. Otherwise, the
	/// records would contain changes that were never saved.
	/// </summary>
	void ClearCache();
}
