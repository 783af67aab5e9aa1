using System.Runtime.CompilerServices;
using System.Runtime.Loader;

/// <summary>
/// The .NET runtime runs this class before the game starts, because the environment variable DOTNET_STARTUP_HOOKS names this assembly.
/// </summary>
static class StartupHook
{
	public static void Initialize()
	{
		var bench = Path.GetDirectoryName(typeof(StartupHook).Assembly.Location)!;
		AssemblyLoadContext.Default.Resolving += (context, name) =>
			Path.Combine(bench, name.Name + ".dll") is var file && File.Exists(file) ? context.LoadFromAssemblyPath(file) : null;
		StartPlayer();
	}

	// Call this in a separate method. The types of the benchmarks can only be loaded after the resolver above has been added.
	[MethodImpl(MethodImplOptions.NoInlining)]
	static void StartPlayer() => Bench.AutoPlayer.Start();
}
