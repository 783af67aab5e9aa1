using Common;

Log.Info("The server starts here.");
