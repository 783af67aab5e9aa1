using System.Runtime.CompilerServices;
using System.Runtime.Loader;

/// <summary>The runtime calls this, by its name, in a program that has the bench in the variable DOTNET_STARTUP_HOOKS.</summary>
static class StartupHook
{
	public static void Initialize()
	{
		var bench = Path.GetDirectoryName(typeof(StartupHook).Assembly.Location)!;
		AssemblyLoadContext.Default.Resolving += (context, name) =>
			Path.Combine(bench, name.Name + ".dll") is var file && File.Exists(file) ? context.LoadFromAssemblyPath(file) : null;
		StartPlayer();
	}

	// The pilot's types can only be loaded once the bench's folder is searched.
	[MethodImpl(MethodImplOptions.NoInlining)]
	static void StartPlayer() => Bench.AutoPlayer.Start();
}
