namespace ZT4.Client;

/// <summary>Something that a skill puts between the ball and the goal for one round.</summary>
public interface IObstacle : IGameMessageReceiver, IFixedUpdate
{
	void Generate(SkillGrowthData growthData);

	void Clear();
}
