using System.Reflection;
using System.Runtime.Loader;
using Server;

namespace Tests.Match;

/// <summary>Several players at one server, each in a copy of the game of his own.</summary>
sealed class People : IDisposable
{
	const double FrameTime = 1 / 30.0;

	readonly ServerUnderTest server = new(("../DataDesign/Stadiums.csv", "1,TXT_Stadium_1,0,4,800,0,300", "1,TXT_Stadium_1,0,4,800,100,300"));
	readonly dynamic[] people;
	int frames;

	/// <summary>A person each; see <see cref="Person"/>.</summary>
	public dynamic this[int index] => people[index];

	public People(params string[] names) =>
		people = [.. names.Select(n => new Copy().Make(typeof(Person), n, server.Network, server.Clock, server.Host.LoginPort, server.Host.ContentPort))];

	/// <summary>Frames between two turns of the server: how slow the line is.</summary>
	public int Lag { get; set; } = 1;

	public void Frame()
	{
		server.Clock.Advance(FrameTime);
		if (++frames % Lag == 0)
			server.Step();
		foreach (var person in people)
			person.Frame();
	}

	public void Until(Func<bool> holds, string what, double seconds = 60)
	{
		for (var left = seconds / FrameTime; !holds(); left--)
		{
			if (left < 0)
				Assert.Fail($"{what}: not within {seconds} s.\n{string.Join("\n\n", people.Select(p => (string)p.Describe()))}");
			Frame();
		}
	}

	public void Dispose()
	{
		foreach (var person in people)
			person.Dispose();
		server.Dispose();
	}

	/// <summary>What holds a world of its own is loaded anew; the rest, such as pipes and messages, is common.</summary>
	sealed class Copy : AssemblyLoadContext
	{
		static readonly string[] own = ["Engine", "Game", "Paint", "Tests"];

		protected override Assembly? Load(AssemblyName name) =>
			own.Contains(name.Name) ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll")) : null;

		public object Make(Type type, params object[] arguments) =>
			Activator.CreateInstance(Load(type.Assembly.GetName())!.GetType(type.FullName!)!, arguments)!;
	}
}
