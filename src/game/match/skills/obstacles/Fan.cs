using Zt4Proto;

namespace ZT4.Client;

/// <summary>A large electric fan that a skill can add to the scene. No current skill uses it.</summary>
public sealed class Fan : Entity
{
	public Etype FanType { get; set; } = Etype.Fan1;

	public override Etype GetEntityType() => FanType;
}
