using Zt4Proto;

namespace ZT4.Client;

/// <summary>A large fan next to the pitch that a skill can add to the scene. The fan has no effect on the match.</summary>
public sealed class Fan : Entity
{
	public Etype FanType { get; set; } = Etype.Fan1;

	public override Etype GetEntityType() => FanType;
}
