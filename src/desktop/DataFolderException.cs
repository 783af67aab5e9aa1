namespace Desktop;

/// <summary>Thrown if the game can't write to its data folder.</summary>
sealed class DataFolderException(string folder, Exception inner)
	: IOException($"The game can't save to {folder}. {inner.Message}", inner);
