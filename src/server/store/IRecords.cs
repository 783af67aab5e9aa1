namespace Server;

/// <summary>Saves or discards the changes that a request has made to database records of one type.</summary>
interface IRecords
{
	/// <summary>Writes changed records to the database. The next commit makes them permanent.</summary>
	void Save();

	/// <summary>Discards the unsaved changes of a failed request.</summary>
	void Discard();

	/// <summary>Removes all records from memory, because the database has lost changes that were already written.</summary>
	void ClearCache();
}
