using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Mechanisms that work together. The next group of a skill begins when all of them are over.</summary>
public sealed class MechanismGroup : IGameMessageReceiver, IFixedUpdate
{
	readonly List<MechanismBase> mechanisms = [];

	/// <summary>An empty group never is.</summary>
	public bool IsOver => mechanisms.Count > 0 && mechanisms.TrueForAll(static m => m.IsOver);

	public void AddMechanism(MechanismBase mechanism) => mechanisms.Add(mechanism);

	public void RemoveMechanism(MechanismBase mechanism) => mechanisms.Remove(mechanism);

	public MechanismBase? First() => mechanisms.FirstOrDefault();

	/// <summary>Makes it ready for another use.</summary>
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
