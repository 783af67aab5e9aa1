namespace ZT4.Client;

/// <summary>What a player is taught in right now.</summary>
public enum LessonState
{
	None,

	/// <summary>The newcomer's lesson, which leads him on step by step.</summary>
	First,

	/// <summary>The same once more. It moves nothing forward.</summary>
	Again,

	/// <summary>A whole match with hints.</summary>
	Practice,
}
