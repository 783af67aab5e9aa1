using Engine;

namespace ZT4.Client;

/// <summary>Lets the effect on its child "nose" go off again and again.</summary>
public sealed class NodeEffect : Component
{
	float timeCount;

	/// <summary>Seconds between two bursts.</summary>
	public float waitTime { get; set; } = 3;

	protected override void OnUpdate()
	{
		timeCount += Clock.Delta;
		if (timeCount < waitTime)
			return;
		timeCount = 0;
		PlayFire();
	}

	public void PlayFire() => Node.Child("nose")?.Get<Particles>()?.Play();
}
