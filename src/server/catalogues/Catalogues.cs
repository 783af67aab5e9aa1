namespace Server;

/// <summary>
/// Loads and checks the content tables that several parts of the server use, such as items and stadiums. Other tables are loaded by the
/// classes that need them.
/// </summary>
sealed class Catalogues
{
	public Settings Settings { get; }

	public ItemCatalogue Items { get; }

	public WearCatalogue Wear { get; }

	public SkillCatalogue Skills { get; }

	public StadiumCatalogue Stadiums { get; }

	public ChestCatalogue Chests { get; }

	public Languages Languages { get; }

	public Tables Tables { get; }

	/// <exception cref="InvalidDataException">A table contains an error. The message names the file and, if possible, the line.</exception>
	public Catalogues(string folder)
	{
		Tables = new(folder);
		Tables.Items = Items = new(Tables);
		Settings = new(Tables);
		Languages = new(Tables);
		Wear = new(Tables, Settings);
		Skills = new(Tables, Settings);
		Stadiums = new(Tables);
		Chests = new(Tables, Settings);
	}
}
