using Zt4Proto;

namespace ZT4.Client;

/// <summary>A big fan beside the pitch. A skill may bring it along; it does nothing by itself.</summary>
public sealed class Fan : Entity
{
	public Etype FanType { get; set; } = Etype.Fan1;

	public override Etype GetEntityType() => FanType;
}
