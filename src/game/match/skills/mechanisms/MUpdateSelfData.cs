namespace ZT4.Client;

/// <summary>Changes tuning values of the player who used a skill, such as the power of their shots.</summary>
public class MUpdateSelfData : MechanismBase
{
}
