namespace ZT4.Client;

/// <summary>A plain shape that the ball is tested against. The ball bounces off it, unless it is a trigger.</summary>
public interface ICollider
{
	string Name { get; set; }

	bool IsTrigger { get; set; }
}
