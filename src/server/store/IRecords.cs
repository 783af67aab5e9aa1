namespace Server;

/// <summary>Saves or discards the changes that a request has made to database records of one type.</summary>
interface IRecords
{
	/// <summary>Writes the changed records to the database.</summary>
	void Save();

	/// <summary>Discards the unsaved changes of a failed request.</summary>
	void Discard();

	/// <summary>Removes all records from memory, so that they are loaded again after the database has lost changes.</summary>
	void ClearCache();
}
