namespace ZT4.Client;

/// <summary>An effect that a skill shows on the screen.</summary>
public interface IUIEffect
{
	void ApplyEffect(int level, SkillUser user);

	void CancelEffect();
}
