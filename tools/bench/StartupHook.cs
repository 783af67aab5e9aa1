using System.Runtime.Loader;

/// <summary>The runtime calls this, by its name, in a program that has the bench in the variable DOTNET_STARTUP_HOOKS.</summary>
static class StartupHook
{
	public static void Initialize()
	{
		var bench = Path.GetDirectoryName(typeof(StartupHook).Assembly.Location)!;
		AssemblyLoadContext.Default.Resolving += (context, name) =>
			Path.Combine(bench, name.Name + ".dll") is var file && File.Exists(file) ? context.LoadFromAssemblyPath(file) : null;
		Bench.Pilot.Board();
	}
}
