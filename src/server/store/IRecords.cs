namespace Server;

/// <summary>Records of any kind, as a request ends with them.</summary>
interface IRecords
{
	/// <summary>Hands what was changed to the store, whose Commit makes it last.</summary>
	void Save();

	/// <summary>Forgets what a failed request has changed and not yet saved.</summary>
	void Discard();

	/// <summary>Forgets everything: the store has dropped changes that were already saved.</summary>
	void ClearCache();
}
