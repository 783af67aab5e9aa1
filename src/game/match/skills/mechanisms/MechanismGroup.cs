using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A group of skill effects that run at the same time. The skill's next group starts when all of them have finished.</summary>
public sealed class MechanismGroup : IGameMessageReceiver, IFixedUpdate
{
	readonly List<MechanismBase> mechanisms = [];

	/// <summary>Whether all effects of the group have finished.</summary>
	public bool IsOver => mechanisms.Count > 0 && mechanisms.TrueForAll(static m => m.IsOver);

	public void AddMechanism(MechanismBase mechanism) => mechanisms.Add(mechanism);

	public void RemoveMechanism(MechanismBase mechanism) => mechanisms.Remove(mechanism);

	public MechanismBase? First() => mechanisms.FirstOrDefault();

	public void Restart()
	{
		foreach (var mechanism in mechanisms)
			mechanism.IsOver = false;
	}

	public void ReciveMessage(IMessage message)
	{
		for (var i = 0; i < mechanisms.Count; i++)
			mechanisms[i].ReciveMessage(message);
	}

	public void OnFixedUpdate()
	{
		for (var i = 0; i < mechanisms.Count; i++)
			mechanisms[i].OnFixedUpdate();
	}

	public void Revert()
	{
		for (var i = mechanisms.Count - 1; i >= 0; i--)
			mechanisms[i].Revert();
	}
}
