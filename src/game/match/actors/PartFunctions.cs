using Engine;

namespace ZT4.Client;

/// <summary>What the script of a worn thing can do. Each function takes the script's "self" first.</summary>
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

	static PartBase Self(object?[] arguments) => arguments.FirstOrDefault() as PartBase ?? throw new ArgumentException("the first argument must be self");

	static string Text(object?[] arguments, int at) => arguments.ElementAtOrDefault(at) as string ?? throw new ArgumentException($"argument {at + 1} must be a string");

	/// <summary>The holder that the pieces of my costume share, or those of my opponent's.</summary>
	static KnightEffectWraper Shared(object?[] arguments) => Self(arguments).IsMine ? PartBase.s_knight_my : PartBase.s_knight_opp;
}
