namespace ZT4.Client;

/// <summary>Changes tuning values of whoever used the skill.</summary>
public class MUpdateSelfData : MechanismBase
{
}
