namespace Server;

/// <summary>Lets requests save or discard changes of records, whatever their type.</summary>
interface IRecords
{
	/// <summary>Writes changed records to the database. The next commit makes them permanent.</summary>
	void Save();

	/// <summary>Discards the unsaved changes of a failed request.</summary>
	void Discard();

	/// <summary>Removes all records from memory, because the database has lost changes that were already written.</summary>
	void ClearCache();
}
