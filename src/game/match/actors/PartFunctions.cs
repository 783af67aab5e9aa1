using Engine;

namespace ZT4.Client;

/// <summary>The functions that item scripts can call. The first argument is always the script's "self".</summary>
static class PartFunctions
{
	public static void AddTo(LuaEnv lua)
	{
		lua.Register("play", static a => Self(a).Play(Enum.Parse<EffectID>(Text(a, 1)), a.Length > 2 ? Text(a, 2) : null));
		lua.Register("stop", static a =>
		{
			Self(a).Stop(Enum.Parse<EffectID>(Text(a, 1)));
			return null;
		});
		lua.Register("mine", static a => Self(a).IsMine);
		lua.Register("shoots", static a => Player.GetShooter() is { } shooter && shooter.IsOppPlayer() != Self(a).IsMine);
		lua.Register("put", static a =>
		{
			Shared(a)[Text(a, 1)] = a.ElementAtOrDefault(2) as Particles;
			return null;
		});
		lua.Register("get", static a => Shared(a)[Text(a, 1)].Live());
	}

	static PartBase Self(object?[] arguments) =>
		arguments.FirstOrDefault() as PartBase ?? throw new ArgumentException("The first argument must be self");

	static string Text(object?[] arguments, int index) =>
		arguments.ElementAtOrDefault(index) as string ?? throw new ArgumentException($"Argument {index + 1} must be a string");

	/// <summary>
	/// Returns the visual effects of the costume to which the script's item belongs. All pieces of a costume share these effects.
	/// </summary>
	static KnightEffectWraper Shared(object?[] arguments) => Self(arguments).IsMine ? PartBase.s_knight_my : PartBase.s_knight_opp;
}
