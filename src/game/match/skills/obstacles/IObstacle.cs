namespace ZT4.Client;

/// <summary>An obstacle that a skill places between the ball and the goal for one round.</summary>
public interface IObstacle : IGameMessageReceiver, IFixedUpdate
{
	void Generate(SkillGrowthData growthData);

	void Clear();
}
