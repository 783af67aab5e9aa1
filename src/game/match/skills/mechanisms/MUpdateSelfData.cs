namespace ZT4.Client;

/// <summary>Changes tuning values of the player who used a skill.</summary>
public class MUpdateSelfData : MechanismBase
{
}
