namespace Desktop;

/// <summary>Thrown if another process has locked the data folder, because the player has started the game twice.</summary>
sealed class AlreadyRunningException(Exception inner) : IOException("The game is already running.", inner);
