namespace Server;

/// <summary>Saves or discards the changes that a request has made to database records of one type.</summary>
interface IRecords
{
	/// <summary>Writes the changed records to the database.</summary>
	void Save();

	/// <summary>Discards the unsaved changes of a failed request.</summary>
	void Discard();

	/// <summary>
	/// Removes all records from memory. Needed after a failed save, because the records still contain changes that the database has lost.
	/// </summary>
	void ClearCache();
}
